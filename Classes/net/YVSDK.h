#pragma once

#include <string>

// What the socket client hears from the voice and messaging kit, which the app links on devices.
namespace YVSDK {

struct CPLoginResponce {
    int result = 0;
    std::string msg;
};
struct ReconnectionNotify {
    int userid = 0;
};
struct NetWorkStateNotify {
    int state = 0;  // 1: connected
};

namespace YVListern {

struct YVLoginListern {
    virtual ~YVLoginListern() = default;
    virtual void onLoginListern(CPLoginResponce* response) = 0;
};
struct YVReConnectListern {
    virtual ~YVReConnectListern() = default;
    virtual void onReConnectListern(ReconnectionNotify* notice) = 0;
};
struct YVNetWorkSateListern {
    virtual ~YVNetWorkSateListern() = default;
    virtual void onNetWorkSateListern(NetWorkStateNotify* notice) = 0;
};

}  // namespace YVListern
}  // namespace YVSDK
