#include <algorithm>

#include "engine/draw/Sprite.h"
#include "engine/ui/Menu.h"
#include "engine/ui/Press.h"

MenuItem::MenuItem() { setAnchor(0.5f, 0.5f); }

MenuItem* MenuItem::create(const Method<Node*>& clicked) {
    auto* item = make<MenuItem>();
    item->onClick(clicked);
    return item;
}

void MenuItem::activate() {
    if (!enabled_) return;
    KeepAlive alive(this);
    press::playClickSound(getShownPicture());
    clicked_(this);
}

MenuItemSprite* MenuItemSprite::create(Node* normal, Node* selected, Node* disabled, const Method<Node*>& clicked) {
    auto* item = make<MenuItemSprite>();
    if (!item->initWithNodes(normal, selected, disabled)) return nullptr;
    item->onClick(clicked);
    return item;
}

MenuItemSprite* MenuItemSprite::create(const std::string& normal, const std::string& selected,
                                       const std::string& disabled, const Method<Node*>& clicked) {
    auto picture = [](const std::string& name) { return name.empty() ? nullptr : Sprite::create(name); };
    return create(picture(normal), picture(selected), picture(disabled), clicked);
}

bool MenuItemSprite::initWithNodes(Node* normal, Node* selected, Node* disabled) {
    if (!normal) return false;
    setNormalImage(normal);
    setSelectedImage(selected);
    setDisabledImage(disabled);
    return true;
}

void MenuItemSprite::setNormalImage(Node* image) {
    if (image) setContentSize(image->getContentSize());
    setImage(normal_, image);
}
void MenuItemSprite::setSelectedImage(Node* image) { setImage(selectedImage_, image); }
void MenuItemSprite::setDisabledImage(Node* image) { setImage(disabled_, image); }

void MenuItemSprite::setImage(Ref<Node>& slot, Node* image) {
    if (slot == image || (image && image->getParent() == this)) return;  // one picture may stand for two states
    if (slot) removeChild(slot);
    slot = image;
    if (image) {
        press::layUnder(this, image);
        if (gray_ && &slot != &disabled_) press::setGray(image, true);
    }
    for (Node* other : images())
        if (other) other->setPosition(getContentSize().middle());
    showState();
}

Node* MenuItemSprite::getShownPicture() const {
    if (!isEnabled() && disabled_) return disabled_;
    return isSelected() && selectedImage_ ? selectedImage_ : normal_;
}

void MenuItemSprite::showState() {
    Node* shown = getShownPicture();
    for (Node* image : images())
        if (image) image->setVisible(image == shown);
    Node* grown = isSelected() && isEnabled() && scales_ ? shown : nullptr;
    if (grown == grown_) return;
    if (grown_) grown_->setScale(restScale_.x, restScale_.y);
    grown_ = grown;
    if (!grown) return;
    restScale_ = {grown->getScaleX(), grown->getScaleY()};
    grown->setScale(restScale_.x * press::kGrowth, restScale_.y * press::kGrowth);
}

void MenuItemSprite::setNormalGray() {
    if (gray_) return;
    gray_ = true;
    for (Node* image : {normal_.get(), selectedImage_.get()}) press::setGray(image, true);
}

void MenuItemSprite::removeNormalGray() {
    if (!gray_) return;
    gray_ = false;
    for (Node* image : {normal_.get(), selectedImage_.get()}) press::setGray(image, false);
}

void MenuItemSprite::selected() {
    MenuItem::selected();
    showState();
}

void MenuItemSprite::unselected() {
    MenuItem::unselected();
    showState();
}

void MenuItemSprite::setEnabled(bool enabled) {
    MenuItem::setEnabled(enabled);
    showState();
}

void MenuItemSprite::setOpacity(int opacity) {
    MenuItem::setOpacity(opacity);
    for (Node* image : images())
        if (image) image->setOpacity(opacity);
}

void MenuItemSprite::setColor(Color3 color) {
    MenuItem::setColor(color);
    for (Node* image : images())
        if (image) image->setColor(color);
}

MenuItemToggle* MenuItemToggle::create(const std::vector<MenuItem*>& items, const Method<Node*>& clicked) {
    auto* toggle = make<MenuItemToggle>();
    for (MenuItem* item : items) toggle->addItem(item);
    toggle->onClick(clicked);
    return toggle;
}

void MenuItemToggle::addItem(MenuItem* item) {
    if (!item) return;
    items_.emplace_back(item);
    press::layUnder(this, item);
    item->setVisible(false);
    item->setEnabled(isEnabled());
    if (index_ < 0) setSelectedIndex(0);
}

MenuItem* MenuItemToggle::getSelectedItem() const { return index_ < 0 ? nullptr : items_[index_].get(); }

void MenuItemToggle::setSelectedIndex(int index) {
    if (index == index_ || index < 0 || index >= static_cast<int>(items_.size())) return;
    if (auto* before = getSelectedItem()) before->setVisible(false);
    index_ = index;
    MenuItem* item = items_[index];
    item->setVisible(true);
    setContentSize(item->getContentSize());
    item->setPosition(getContentSize().middle());
}

Node* MenuItemToggle::getShownPicture() const {
    auto* item = dynamic_cast<MenuItemSprite*>(getSelectedItem());
    return item ? item->getNormalImage() : nullptr;
}

void MenuItemToggle::activate() {
    if (isEnabled() && !items_.empty()) setSelectedIndex((index_ + 1) % static_cast<int>(items_.size()));
    MenuItem::activate();
}

void MenuItemToggle::selected() {
    MenuItem::selected();
    if (auto* item = getSelectedItem()) item->selected();
}

void MenuItemToggle::unselected() {
    MenuItem::unselected();
    if (auto* item = getSelectedItem()) item->unselected();
}

void MenuItemToggle::setEnabled(bool enabled) {
    MenuItem::setEnabled(enabled);
    for (auto& item : items_) item->setEnabled(enabled);
}
