#include "Classes/ui/widgets/UIMenuItemToggle.h"

#include "Classes/core/player/Changes.h"
#include "Classes/core/player/UnLockManager.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Menu.h"

UIMenuItemToggle* UIMenuItemToggle::create(const std::vector<std::string>& chosenPictures,
                                           const std::vector<std::string>& otherPictures,
                                           const std::vector<Point>& positions, const Method<Node*>& callback,
                                           int touchPriority, Point anchor, bool hasLocks, bool growsWhenPressed) {
    if (chosenPictures.size() != otherPictures.size() || chosenPictures.size() != positions.size()) return nullptr;
    return make<UIMenuItemToggle>(chosenPictures, otherPictures, positions, callback, touchPriority, anchor, hasLocks,
                                  growsWhenPressed);
}

UIMenuItemToggle::UIMenuItemToggle(std::vector<std::string> chosen, std::vector<std::string> others,
                                   std::vector<Point> positions, const Method<Node*>& callback, int touchPriority,
                                   Point anchor, bool hasLocks, bool grows)
    : chosen_(std::move(chosen)),
      others_(std::move(others)),
      positions_(std::move(positions)),
      callback_(callback),
      anchor_(anchor),
      hasLocks_(hasLocks),
      grows_(grows) {
    setTouchPriority(touchPriority);
}

bool UIMenuItemToggle::init() {
    createToggle();
    if (hasLocks_)
        listen(this, kPlayerChanged, [this] {
            for (int i = 0; i < static_cast<int>(tabs_.size()); ++i) refreshLock(tabs_[i], i);
        });
    return true;
}

void UIMenuItemToggle::createToggle() {
    auto* menu = Menu::create();
    auto look = [&](const std::string& normal, const std::string& pressed) {
        auto* item = MenuItemSprite::create(normal, pressed);
        if (item) item->setScalesWhenPressed(grows_);
        return item;
    };
    for (int i = 0; i < static_cast<int>(chosen_.size()); ++i) {
        auto* tab = MenuItemToggle::create({look(chosen_[i], others_[i]), look(others_[i], chosen_[i])},
                                           method(this, &UIMenuItemToggle::touchCallBack));
        tab->setSelectedIndex(i == 0 ? 0 : 1);
        tab->setAnchor(anchor_);
        tab->setPosition(positions_[i]);
        tabs_.emplace_back(tab);
        if (hasLocks_) refreshLock(tab, i);
        menu->addChild(tab, 0, i);
    }
    menu->setTouchPriority(getTouchPriority() - 10);
    menu->setPosition(0, 0);
    addChild(menu, 111);
}

void UIMenuItemToggle::refreshLock(MenuItemToggle* tab, int index) {
    constexpr int kMark = 1;
    static constexpr const char* kLocks[] = {"UnLock_ChangeColor", "UnLock_MakeUp", "UnLock_ClothesFeed"};
    const bool open = index >= 3 || UnLockManager::getInstance()->isLockUnLocked(kLocks[index]);
    tab->setEnabled(open);
    tab->removeChildByTag(kMark);
    auto* mark = open ? nullptr : Sprite::create("ui/commonUI/commonUI_locked.png");
    if (!mark) return;
    mark->setPosition(tab->getContentSize().middle());
    tab->addChild(mark, 1, kMark);
}

void UIMenuItemToggle::touchCallBack(Node* sender) {
    logLine("制作的页签Tag======%d", sender->getTag());
    setButtonSelected(sender->getTag());
}

void UIMenuItemToggle::setButtonSelected(int index) {
    if (index < 0 || index >= static_cast<int>(tabs_.size())) return;
    for (auto& tab : tabs_) tab->setSelectedIndex(tab == tabs_[index] ? 0 : 1);
    callback_(tabs_[index]);
}
