#pragma once

#include <map>
#include <string>

// The analytics service, as the game speaks to it. Nothing comes back. Without a service every call ends here; tests
// put in one that records.
class Analytics {
public:
    struct Account {
        std::string id, name, gameServer;
        int level = 0, age = 0, type = 0, gender = 0;
    };

    virtual ~Analytics() = default;
    virtual void onStart(const std::string& /*appId*/, const std::string& /*channel*/) {}
    virtual void setAccount(const Account&) {}
    virtual void onEvent(const std::string& /*event*/, const std::map<std::string, std::string>& /*values*/) {}
    virtual void onMissionBegin(const std::string& /*mission*/) {}
    virtual void onMissionCompleted(const std::string& /*mission*/) {}
    virtual void onMissionFailed(const std::string& /*mission*/, const std::string& /*cause*/) {}
    virtual void onReward(double /*amount*/, const std::string& /*reason*/) {}
};

Analytics& analytics();
void setAnalytics(Analytics* service);  // null: none. The caller keeps ownership.
