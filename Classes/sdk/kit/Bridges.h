#pragma once

#include <string>

class Dictionary;

// Two outside services whose libraries an app links by itself. It derives from their bridges and installs its own;
// until then a call is only noted in the log.
namespace velthars {

// Attribution.
class AdjustBridge {
public:
    enum class Environment { Sandbox, Production };
    static constexpr int kSuppressLog = 7;
    struct Config {
        std::string appToken;
        Environment environment;
        bool allowSuppressLogLevel;
        int logLevel;
    };

    virtual ~AdjustBridge() = default;
    virtual void start(const Config& config);
    virtual void trackEvent(const std::string& eventToken);
};

// Customer support. The app installs the service itself.
class HelpshiftBridge {
public:
    virtual ~HelpshiftBridge() = default;
    virtual void showFaq();
    virtual void showConversation(Dictionary* configuration);
};

AdjustBridge& adjust();
HelpshiftBridge& helpshift();
// The caller keeps ownership, and takes a bridge out again with null.
void setAdjustBridge(AdjustBridge* bridge);
void setHelpshiftBridge(HelpshiftBridge* bridge);

}  // namespace velthars
