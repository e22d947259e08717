#pragma once

#include <string>

#include "engine/jni/Jni.h"

// The kit's Java classes that only take what they are told. Where a class is missing nothing happens.
namespace velthars::util {

std::string javaClass(const char* suffix);     // "/utils/DeviceUtil" below the kit's package
jni::Object javaInstance(const char* suffix);  // the one object of that class

class PopupUtil {
public:
    static void showXSell(const std::string& name, const std::string& message, const std::string& url,
                          const std::string& deeplink);
};

class AppsFlyerHelper {
public:
    static void Init(const std::string& appId, const std::string& developerKey);
    static void TrackAppLaunch() {}  // not on this platform
    static void TrackLevelAchieved(int level);
};

class PartyTrackHelper {
public:
    static void Init(int appId, const std::string& appKey);
};

// Not on this platform.
class CYZFoxHelper {
public:
    static void Init(bool /*debug*/, int /*appId*/, const std::string& /*appKey*/, const std::string& /*salt*/) {}
};

}  // namespace velthars::util
