#include "Classes/sdk/kit/Bridges.h"

#include "engine/base/Format.h"

namespace velthars {
namespace {

AdjustBridge* installedAdjust = nullptr;
HelpshiftBridge* installedHelpshift = nullptr;

}  // namespace

void AdjustBridge::start(const Config&) { logLine("no Adjust to start"); }
void AdjustBridge::trackEvent(const std::string&) { logLine("no Adjust to track an event"); }
void HelpshiftBridge::showFaq() { logLine("no Helpshift to show the FAQ"); }
void HelpshiftBridge::showConversation(Dictionary*) { logLine("no Helpshift to show a conversation"); }

AdjustBridge& adjust() {
    static AdjustBridge none;
    return installedAdjust ? *installedAdjust : none;
}

HelpshiftBridge& helpshift() {
    static HelpshiftBridge none;
    return installedHelpshift ? *installedHelpshift : none;
}

void setAdjustBridge(AdjustBridge* bridge) { installedAdjust = bridge; }
void setHelpshiftBridge(HelpshiftBridge* bridge) { installedHelpshift = bridge; }

}  // namespace velthars
