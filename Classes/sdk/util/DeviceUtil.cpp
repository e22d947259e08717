/*
 * Fetches the Java device object for each question and calls the method of the given name on it,
 * keeping no answer here.
 */
#include "Classes/sdk/util/DeviceUtil.h"

#include "Classes/sdk/util/JavaHelpers.h"

namespace velthars::util {
namespace {

jni::Object device() { return javaInstance("/utils/DeviceUtil"); }

// The prefix goes only before a real answer: "X1" becomes "android-X1", while the fallback text
// stays as it is.
std::string ask(const char* method, const char* prefix = "") {
    auto java = device();
    return java ? prefix + java.call<std::string>(method) : "android-none";
}

}  // namespace

void DeviceUtil::vibrate() const { device().call("doVibrate"); }
std::string DeviceUtil::getADID() const { return ask("getADID"); }
std::string DeviceUtil::getUDID() const { return ask("getUDID"); }
std::string DeviceUtil::getDeviceName() const { return ask("getDeviceName", "android-"); }
std::string DeviceUtil::getDeviceType() const { return ask("getDeviceType", "android-"); }
std::string DeviceUtil::getDeviceManufacturer() const { return ask("getDeviceManufacturer"); }
int DeviceUtil::getTimeZoneOffset() const { return device().call<int>("getTimezoneOffset"); }

std::string DeviceUtil::getGUDID() const {
    std::string adid = getADID(), udid = getUDID();
    // Without Java both ids are the fallback text, which passes this test and is returned as the
    // id.
    return adid.empty() || adid == "00000000-0000-0000-0000-000000000000" ? udid : adid;
}

}  // namespace velthars::util
