#include "Classes/sdk/util/DeviceUtil.h"

#include "Classes/sdk/util/JavaHelpers.h"

namespace velthars::util {
namespace {

jni::Object device() { return javaInstance("/utils/DeviceUtil"); }

std::string ask(const char* method, const char* prefix = "") {
    auto java = device();
    return java ? prefix + java.call<std::string>(method) : "android-none";
}

}  // namespace

std::string DeviceUtil::getADID() const { return ask("getADID"); }
std::string DeviceUtil::getUDID() const { return ask("getUDID"); }
std::string DeviceUtil::getDeviceName() const { return ask("getDeviceName", "android-"); }

std::string DeviceUtil::getGUDID() const {
    std::string adid = getADID(), udid = getUDID();
    return adid.empty() || adid == "00000000-0000-0000-0000-000000000000" ? udid : adid;
}

}  // namespace velthars::util
