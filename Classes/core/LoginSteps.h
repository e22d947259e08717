#pragma once

#include <functional>

// What the scripts ask for once a login is through, in this order. Each step only sends its request.
enum class LoginStep {
    CHandBookProxy,
    MissionManager,
    StoryProgress,
    EmailManager,
    titleManager,
    NPCManager,
    SeedManager,
    netLoadingLayer,
};

class AfterLogin {
public:
    AfterLogin(LoginStep step, std::function<void()> fetch);
    static bool hasOwner(LoginStep step);
    static void run();  // MyTools::getCommonServerInfo()
};
