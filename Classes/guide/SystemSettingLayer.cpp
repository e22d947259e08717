#include "Classes/guide/SystemSettingLayer.h"

#include "Classes/core/MusicManager.h"
#include "Classes/core/nodes/GlobalSchedule.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/core/player/commonDataManager.h"
#include "Classes/core/tables/XMLParser.h"
#include "Classes/net/GameNetDelegate.h"
#include "Classes/ui/tipS.h"
#include "engine/ui/Control.h"

namespace {

// Of "myProfileSet", and of its rows.
constexpr Tags kRows{4}, kPhoneTitle{5}, kPhoneField{6}, kExchange{7}, kService{9}, kLeave{10}, kBindPhone{11},
    kFrame{101};
constexpr Tags kName{2}, kNote{3}, kSwitch{4}, kOff{5}, kOn{6};

struct Switch {
    int row;
    const char* key;
    void (*apply)(bool on);

    bool isOn() const { return MyTools::getIntegerForKey(key) != 0; }
};
constexpr Switch kSwitches[] = {
    {1, "SystemSetting_Music", [](bool on) { MusicManager::getInstance()->setBackMusicState(on); }},
    {2, "SystemSetting_Voice", [](bool on) { MusicManager::getInstance()->setEffectState(MUSICTYPE_VOICE, on); }},
    {3, "SystemSetting_Dubbing", [](bool on) { MusicManager::getInstance()->setEffectState(MUSICTYPE_DUBBING, on); }},
    {4, "SystemSetting_Shield", [](bool) {}},  // the next map reads it
};

}  // namespace

bool SystemSettingLayer::init() {
    root_ = showLayout("myProfileSet");
    if (!root_) return false;
    closeOutside(root_[kFrame]);
    for (const Switch& one : kSwitches) {
        auto showAndApply = [this, one] {
            setButtonShowByTagAndState(one.row, one.isOn());
            one.apply(one.isOn());
        };
        const Ui row = root_[kRows][one.row];
        row[kName].stroke(5);
        row[kNote].stroke(5);
        row[kSwitch].onTap([=] {
            MyTools::setIntegerForKey(one.key, !one.isOn());
            showAndApply();
        });
        showAndApply();
    }

    for (const Tags& unused : {kPhoneTitle, kPhoneField, kExchange, kBindPhone}) root_[unused].hide();
    const float gap = root_[kBindPhone].size().height;
    root_[kExchange].onTap([] { writeLog("BtnExchange..."); });
    root_[kService].moveBy(0, gap * 2 / 3).onTap([] { writeLog("BtnShowVondriServe..."); });
    root_[kLeave].moveBy(0, gap / 3).onTap([] { BtnAccountExit(); });
    root_[kBindPhone].onTap([] { BtnBindPhone(); });
    return true;
}

void SystemSettingLayer::onExit() {
    Popup::onExit();
    GlobalSchedule::start(0.3f, 0, false);
}

void SystemSettingLayer::setButtonShowByTagAndState(int number, bool on) {
    const Ui row = root_[kRows][number];
    row[kOff].show(!on);
    row[kOn].show(on);
    if (auto* button = row[kSwitch].as<Control>()) button->setHighlighted(on);
}

void SystemSettingLayer::BtnAccountExit() {
    writeLog("BtnAccountExit...");
    GameNetDelegate::sharedDelegate()->CS_Normal_Leave_Svr();
}

void SystemSettingLayer::BtnBindPhone() {
    constexpr int kPhoneIsBound = 80'000'215;
    writeLog("SystemSettingLayer...");
    if (commonDataManager::getInstance()->getCommonDataValue(kPhoneIsBound) >= 1) tipS::create(text("HaveBindPhone"));
}
