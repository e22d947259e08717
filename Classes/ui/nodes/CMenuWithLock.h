#pragma once

#include <string>

#include "engine/ui/Menu.h"

// A button that stays grey until its feature is unlocked: see UnLockManager.
class CMenuSpriteWithLock : public MenuItemSprite {
public:
    // The picture decides which lock it has. Null when it is missing.
    static CMenuSpriteWithLock* create(const std::string& picture, const Method<Node*>& clicked = {});
    static CMenuSpriteWithLock* createLua(const std::string& picture) { return create(picture); }
    // Without a lock.
    static CMenuSpriteWithLock* create(Node* normal, Node* selected, Node* disabled = nullptr,
                                       const Method<Node*>& clicked = {});

    void refreshLock();
    bool judgetUnLock() const;  // is open
    void showLockTips() const;  // tells how to open it
    std::string getLockDes() const;

private:
    std::string lock_;
};

// A menu whose locked buttons answer a tap with what unlocks them. They open by themselves when the event
// "REFRESH_MENU_LOCK_FLAG" comes.
class CMenuWithLock : public Menu {
public:
    static CMenuWithLock* create(const std::vector<MenuItem*>& items = {});
    static CMenuWithLock* createWithArray(const std::vector<MenuItem*>& items) { return create(items); }
    static CMenuWithLock* createWithItems(MenuItem* first, std::vector<MenuItem*> others);

    bool init() override;
    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;

private:
    void refreshMenuLock();
};
