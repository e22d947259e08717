#pragma once

class SDKManager {
public:
    static SDKManager* getInstance();
    static void destoryInstance();
};
