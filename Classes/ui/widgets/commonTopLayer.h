#pragma once

#include <string>

#include "Classes/ui/CommonUtils.h"
#include "Classes/ui/Ui.h"
#include "engine/scene/Layer.h"

// The strip at the top of most screens: stamina, gold and diamonds, each with a button that gets more. Its origin is
// its upper left corner. All bars follow the player's values by themselves.
//   commonTopLayer::createAndAddToParent(this, {0, screenTop()}, TOPBG_TYPE_NO_HEADICON, -276);
class commonTopLayer : public Layer {
public:
    static constexpr int kLevelTag = 1101, kNickTag = 1103;

    static commonTopLayer* create(const std::string& background, int touchPriority) {  // "": none
        return make<commonTopLayer>(background, touchPriority);
    }
    static commonTopLayer* create(TOPBG_TYPE background, int touchPriority);
    static commonTopLayer* createAndAddToParent(Node* parent, Point position, const std::string& background,
                                                int touchPriority);
    static commonTopLayer* createAndAddToParent(Node* parent, Point position, TOPBG_TYPE background, int touchPriority);
    commonTopLayer(std::string background, int touchPriority);
    bool init() override;

    void refreshGold();
    void refreshDiamond();
    void refreshPower();
    void refreshLevel();  // in an owner's label, if it has added one under that tag
    void refreshVIP();
    void refreshNick();

    // True shows, false hides. VIP badge and name are hidden at first.
    void hideLevel(bool visible);
    void hideNick(bool visible);
    void hideVip(bool visible);
    void hideLevelVipNick(bool visible);

    Node* getMenu() const { return menu_; }

    void onExit() override;

private:
    void refresh();
    Ui addBox(float x, const char* icon, const char* effect, Point effectAt, void (commonTopLayer::*getMore)());
    void BtnAddPower();
    void BtnAddGold();
    void BtnAddDiamond();
    void BtnVIPLayer();

    std::string background_;
    Ui menu_, power_, gold_, diamond_, nick_, vip_;
};
