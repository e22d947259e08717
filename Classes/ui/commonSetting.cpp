#include "Classes/ui/commonSetting.h"

#include "Classes/core/nodes/RichTextLabel.h"
#include "engine/base/Format.h"
#include "engine/draw/NineSlice.h"
#include "engine/draw/RenderTexture.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Action.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Menu.h"

constexpr int kPriority = -1281;
constexpr int kContainer = 16315;
constexpr int kFrame = 110, kAcceptButton = 111, kCancelButton = 112;

commonSetting::commonSetting() : ModalPopup(kPriority, "CommonSetting", "CommonSettingView") {
    setTouchPriority(kPriority);  // above every flow of popups
}

static MenuItemSprite* button(const std::string& picture, int tag, Point place, const Method<Node*>& clicked) {
    auto* face = Sprite::create();
    face->setPicture(picture);
    auto* item = MenuItemSprite::create(face, nullptr, nullptr, clicked);
    item->setTag(tag);
    item->setPosition(place);
    return item;
}

bool commonSetting::init() {
    auto* container = Node::create();
    container->setPosition(screenMiddle());
    container->setScale(0.2f);
    container->runAction(act::easeBackOut(act::scaleTo(0.3f, 1)));
    addChild(container, 0, kContainer);

    auto* frame = NineSlice::create();
    frame->setPicture("ui/commonUI/commonUI_mainNoticeBG.png");
    frame->setInsets({60, 60, 60, 60});
    frame->setPreferredSize({426, 290});
    container->addChild(frame, 0, kFrame);
    frame_ = frame;

    auto* no = button("ui/btnTagUI/btn_cancel.png", kCancelButton, {80, 45}, method(this, &commonSetting::cancel));
    auto* yes = button("ui/btnTagUI/btn_accept.png", kAcceptButton, {250, 45}, method(this, &commonSetting::accept));
    auto* menu = Menu::create({no, yes});
    menu->setTouchPriority(kPriority - 10);
    menu->setPosition(50, 20);
    frame->addChild(menu, 0, 1);
    acceptButton_ = yes;
    cancelButton_ = no;
    return true;
}

void commonSetting::setString(const std::string& text, int fontSize) {
    RichTextLook look;
    look.color = {123, 71, 71};
    look.fontSize = static_cast<float>(fontSize);
    look.strokeColor = {107, 90, 78};
    look.centerX = true;
    createRichTextLabel(text, frame_, {0.5f, 0.5f}, {213, 180}, {380, 120}, look);
}

void commonSetting::singleButtonModo() {
    cancelButton_->setVisible(false);
    acceptButton_->setPosition(165, 45);
}

void commonSetting::addAcceptCallBack(const Method<Node*>& callback) { acceptButton_->onClick(callback); }
void commonSetting::AddCancelCallBack(const Method<Node*>& callback) { cancelButton_->onClick(callback); }

// What the callback does to the dialog or the scene is its own affair: the button's tap keeps the dialog alive.
void commonSetting::accept(Node* sender) {
    accepted_(sender);
    close();
}
void commonSetting::cancel(Node* sender) {
    cancelled_(sender);
    close();
}

static void setPictures(MenuItemSprite* item, const std::string& picture, bool plainFile) {
    Frame* frame = nullptr;
    if (!plainFile)
        frame = findPicture(picture);
    else if (auto* texture = TextureCache::get().add(picture))
        frame = Frame::create(texture);
    if (!item || !frame) return;
    item->setNormalImage(Sprite::create(frame));
    item->setSelectedImage(Sprite::create(frame));
    item->setDisabledImage(Sprite::create(frame));
}
void commonSetting::setEnsuerButtonImg(const std::string& picture, bool plainFile) {
    setPictures(acceptButton_, picture, plainFile);
}
void commonSetting::setCancelButtonImg(const std::string& picture, bool plainFile) {
    setPictures(cancelButton_, picture, plainFile);
}

void commonSetting::onEnter() {
    if (getMsg() >= 1) acceptButton_->setTag(getMsg());
    ModalPopup::onEnter();
}

void commonSetting::ccTouchEnded(Touch* touch) {
    if (closesOnOutsideTap_ && !isOnFrame(touch)) close();
}

// The frame's corners are round: a tap beside them is one beside the dialog.
bool commonSetting::isOnFrame(const Touch* touch) const {
    if (!frame_->contains(touch)) return false;
    Size size = director().getWinSize();
    auto* canvas = RenderTexture::create(static_cast<int>(size.width), static_cast<int>(size.height));
    if (!canvas) return true;
    Point place = frame_->getPosition(), finger = touch->getLocation();
    frame_->setPosition(screenMiddle());
    canvas->begin();
    canvas->visit(frame_);
    auto pixel = canvas->readPixel(static_cast<int>(finger.x), static_cast<int>(finger.y));
    canvas->end();
    frame_->setPosition(place);
    int opacity = pixel ? pixel->a : 0;
    logLine("点击点得透明度：%d", opacity);
    return opacity > 0;
}

commonSetting* commonSetting::createCommonSettingLayer(const std::string& text, const Method<Node*>& accept,
                                                       const Method<Node*>& cancel, bool singleButton, int fontSize,
                                                       bool closesOnOutsideTap) {
    auto* scene = director().getRunningScene();
    auto* dialog = scene ? create() : nullptr;
    if (!dialog) return nullptr;
    dialog->setString(text, fontSize);
    if (singleButton) dialog->singleButtonModo();
    dialog->closesOnOutsideTap_ = closesOnOutsideTap;
    dialog->addAcceptCallBack(accept);
    dialog->AddCancelCallBack(cancel);
    scene->addChild(dialog, 1000, kTag);
    return dialog;
}

void commonSetting::destoryCommonSettingLayer() {
    if (auto* scene = director().getRunningScene()) scene->removeChildByTag(kTag);
}

commonSetting* commonSetting::getCommonSetting() { return sceneChild<commonSetting>(kTag); }
