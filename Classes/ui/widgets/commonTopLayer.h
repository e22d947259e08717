#pragma once

#include <string>

#include "Classes/core/CommonUtils.h"
#include "engine/scene/Layer.h"

class Label;
class Menu;
class MenuItem;
class MenuItemSprite;

// The strip at the top of most screens: stamina, gold and diamonds, each with a button that gets more. Its origin is
// its upper left corner. All bars follow the player's values by themselves.
//   commonTopLayer::createAndAddToParent(this, {0, Kit::top()}, TOPBG_TYPE_NO_HEADICON, -276);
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

    Menu* getMenu() const { return menu_; }

    void onExit() override;

private:
    struct Value;
    Label* addValue(const Value& value, std::vector<MenuItem*>& items);
    void addNick();
    void BtnAddPower(Node* sender);
    void BtnAddGold(Node* sender);
    void BtnAddDiamond(Node* sender);
    void BtnVIPLayer(Node* sender);

    std::string background_;
    Menu* menu_ = nullptr;
    Label* gold_ = nullptr;
    Label* diamond_ = nullptr;
    Label* power_ = nullptr;
    Label* nick_ = nullptr;
    MenuItemSprite* vip_ = nullptr;
};
