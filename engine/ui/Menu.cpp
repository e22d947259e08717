#include "engine/ui/Menu.h"

#include <algorithm>

#include "engine/draw/Sprite.h"
#include "engine/ui/Press.h"

Menu::Menu() {
    setTouchEnabled(true);
    setTouchPriority(kDefaultPriority);
}

Menu* Menu::create(const std::vector<MenuItem*>& items) {
    auto* menu = make<Menu>();
    for (MenuItem* item : items) menu->addChild(item);
    return menu;
}

void Menu::setTouchEnabled(bool enabled) {
    Layer::setTouchEnabled(enabled);
    if (!enabled) ccTouchCancelled(nullptr);  // nobody tells it any more when the finger leaves
}

void Menu::onExit() {
    ccTouchCancelled(nullptr);
    Layer::onExit();
}

std::vector<MenuItem*> Menu::items() const {
    std::vector<MenuItem*> items;
    for (const auto& child : getChildren())
        if (auto* item = dynamic_cast<MenuItem*>(child.get())) items.push_back(item);
    return items;
}

MenuItem* Menu::itemForTouch(const Touch* touch) const {
    if (!touch) return nullptr;
    auto all = items();
    auto place = std::find_if(all.rbegin(), all.rend(), [&](auto* item) {
        return item->isVisible() && item->isEnabled() && item->contains(touch);
    });
    return place == all.rend() ? nullptr : *place;
}

// Moves the pressed look to another item, or to none.
void Menu::setPressed(MenuItem* item) {
    Ref<MenuItem> before = selectedItem_.get();
    if (before == item) return;
    selectedItem_ = item;
    if (before && !wasSelected_ && before != checked_.get()) before->unselected();
    wasSelected_ = item && item->isSelected();
    if (item) item->selected();
}

bool Menu::ccTouchBegan(Touch* touch) {
    MenuItem* item = enabled_ && touch && press::isReachable(this, touch) ? itemForTouch(touch) : nullptr;
    if (finger_) return item;  // a second one does nothing, nor does it reach what lies below
    selectedItem_ = nullptr;
    if (!item) return false;
    setPressed(item);
    finger_ = touch;
    press::shareWithList(this, touch);
    return true;
}

void Menu::ccTouchMoved(Touch* touch) {
    if (!touch || touch != finger_) return;
    setPressed(press::isReachable(this, touch) ? itemForTouch(touch) : nullptr);
}

void Menu::ccTouchEnded(Touch* touch) {
    if (!touch || touch != finger_) return;
    KeepAlive alive(this);
    Menu::ccTouchMoved(touch);
    finger_ = nullptr;
    Ref<MenuItem> item = selectedItem_.get();
    if (!item) return;
    if (checkBox_) {
        check(item);
    } else {
        if (!wasSelected_) item->unselected();
        item->activate();
    }
}

void Menu::ccTouchCancelled(Touch* touch) {
    if (!finger_ || (touch && touch != finger_)) return;
    setPressed(nullptr);
    finger_ = nullptr;
}

bool Menu::check(MenuItem* item) {
    Ref<MenuItem> before = checked_.get();
    if (before == item) return false;
    checked_ = item;
    if (before) before->unselected();
    item->selected();
    item->activate();
    return true;
}

bool Menu::select(int index) {
    auto all = items();
    if (index < 0 || index >= static_cast<int>(all.size()) || !all[index]->isEnabled()) return false;
    KeepAlive alive(this);
    return check(all[index]);
}

int Menu::getSelectedIndex() const {
    auto all = items();
    auto place = std::find(all.begin(), all.end(), checked_.get());
    return place == all.end() ? -1 : static_cast<int>(place - all.begin());
}
