#pragma once

#include "Classes/core/CSingleton.h"
#include "engine/base/Object.h"

// Where a distribution channel's SDK would be. This platform has none; the scripts call it all the same.
class SDKManager : public Object, public CSingleton<SDKManager> {
public:
    bool initSDK() { return true; }
    bool logIn() { return true; }
    void bindPhone();
    bool checkHadBindPhone();
    bool isIpv6() { return false; }
    void openUserListView() {}
};
