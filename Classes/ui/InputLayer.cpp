#include "Classes/ui/InputLayer.h"

#include "Classes/core/CommonUtils.h"
#include "Classes/ui/tipS.h"
#include "engine/base/Utf8.h"
#include "engine/draw/Label.h"
#include "engine/draw/NineSlice.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Layout.h"

constexpr int kFrame = 2, kText = 4, kEnsure = 5, kBackground = 100, kTitle = 200;
constexpr std::size_t kMostBytes = 72;

// Whole characters only.
static std::string cut(const std::string& text, std::size_t bytes) {
    std::size_t end = 0;
    for (std::size_t at = 0; at < text.size() && at <= bytes; utf8::read(text, at)) end = at;
    return text.size() <= bytes ? text : text.substr(0, end);
}

InputLayer::InputLayer() : ModalPopup(-512) {}

bool InputLayer::init() {
    root_ = showLayout("greetingsNode");
    label_ = child<Label>(root_, kText);
    auto* frame = child<NineSlice>(root_, kFrame);
    if (!label_ || !frame || !onClick(child(root_, kEnsure), method(this, &InputLayer::BtnEnsure))) return false;

    Size size = frame->getContentSize();
    auto* box = EditBox::create({size.width - 20, size.height - 10}, NineSlice::create());
    box->setIgnoresAnchorForPosition(false);
    box->setFont("微软雅黑", 20);
    box->setMaxLength(45);
    box->setInputMode(EditBox::InputMode::SingleLine);
    box->setReturnType(EditBox::ReturnKey::Done);
    box->setDelegate(this);
    box->setTouchPriority(getTouchPriority() - 300);
    box->setPosition(size.middle());
    frame->addChild(box, 2, 22);

    float font = label_->getFontSize();
    label_->setDimensions({8 * font, 4 * font});
    label_->setAlignment(Align::Center, VerticalAlign::Center);
    label_->setString(placeHolder_);
    return true;
}

void InputLayer::setTitleSprite(const std::string& picture) {
    if (auto* title = child<Sprite>(root_, {kTitle, 1})) title->setPicture(picture);
}

void InputLayer::setHodePlace(const std::string& text) {
    placeHolder_ = text;
    label_->setString(text);
}

void InputLayer::BtnEnsure(Node*, ControlEvent) {
    std::string text = label_->getString();
    if (text.empty() || text == placeHolder_) {
        tipS::create("点击输入内容");
        return;
    }
    if (callback_) callback_(text);
    close();
}

bool InputLayer::ccTouchBegan(Touch* touch) {
    Node* background = child(root_, kBackground);
    if (background && !background->contains(touch)) close();
    return true;
}

void InputLayer::editBoxEditingDidBegin(EditBox* box) {
    place_ = box->getPosition();
    box->setPosition(-3000, -3000);
    label_->setString("");
}

void InputLayer::editBoxTextChanged(EditBox*, const std::string& text) { label_->setString(text); }

void InputLayer::editBoxEditingDidEnd(EditBox* box) {
    if (label_->getString().empty()) label_->setString(placeHolder_);
    box->setText("");
    box->setPosition(place_);
    label_->setString(cut(label_->getString(), kMostBytes));
}
