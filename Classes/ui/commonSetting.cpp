#include "Classes/ui/commonSetting.h"

#include "Classes/ui/nodes/RichTextLabel.h"
#include "engine/base/Format.h"
#include "engine/draw/NineSlice.h"
#include "engine/draw/RenderTexture.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Action.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Menu.h"

namespace {

constexpr int kPriority = -1281;
constexpr int kContainer = 16315;
constexpr int kFrame = 110, kAcceptButton = 111, kCancelButton = 112;

commonSetting* beingAnswered = nullptr;

}  // namespace

commonSetting::commonSetting() : ModalPopup({.z = 0, .view = "CommonSetting", .closedView = "CommonSettingView"}) {
    setTouchPriority(kPriority);  // above every flow of popups
}

bool commonSetting::init() {
    Ui container =
        ui().addNode(screenMiddle()).tag(kContainer).scale(0.2f).run(act::easeBackOut(act::scaleTo(0.3f, 1)));
    Ui frame = container.addFrame("ui/commonUI/commonUI_mainNoticeBG.png", {426, 290}).insets(60).tag(kFrame);
    Ui menu = frame.addMenu({50, 20}).tag(1);
    Ui no = menu.addItem("ui/btnTagUI/btn_cancel.png", {80, 45}).tag(kCancelButton);
    Ui yes = menu.addItem("ui/btnTagUI/btn_accept.png", {250, 45}).tag(kAcceptButton);
    menu.as<Menu>()->setTouchPriority(kPriority - 10);
    frame_ = frame.as<NineSlice>();
    cancelButton_ = no.onTap(method(this, &commonSetting::cancel)).as<MenuItemSprite>();
    acceptButton_ = yes.onTap(method(this, &commonSetting::accept)).as<MenuItemSprite>();
    return true;
}

commonSetting* commonSetting::ask(Node* parent, const std::string& text, const Method<Node*>& accepted, int fontSize) {
    auto* dialog = create();
    dialog->setString(text, fontSize);
    dialog->setAcceptCallBack(accepted);
    Ui(parent).add(dialog).z(110);
    return dialog;
}

void commonSetting::setString(const std::string& text, int fontSize) {
    RichTextLook look;
    look.color = ink::kBrown;
    look.fontSize = static_cast<float>(fontSize);
    look.strokeColor = ink::kBark;
    look.centerX = true;
    createRichTextLabel(text, frame_, {0.5f, 0.5f}, {213, 180}, {380, 120}, look);
}

void commonSetting::singleButtonModo() {
    cancelButton_->setVisible(false);
    acceptButton_->setPosition(165, 45);
}

Method<Node*> commonSetting::answering(const Method<Node*>& callback) {
    return [this, callback](Node* sender) {
        Ref<commonSetting> alive = this;
        auto* outer = std::exchange(beingAnswered, getTag() == kTag ? this : nullptr);
        callback(sender);
        beingAnswered = outer;
    };
}

void commonSetting::addAcceptCallBack(const Method<Node*>& callback) { acceptButton_->onClick(answering(callback)); }
void commonSetting::AddCancelCallBack(const Method<Node*>& callback) { cancelButton_->onClick(answering(callback)); }

void commonSetting::accept(Node* sender) {
    KeepAlive alive(this);
    accepted_(sender);
    close();
}
void commonSetting::cancel(Node* sender) {
    KeepAlive alive(this);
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

void commonSetting::tappedOutside(Touch* touch) {
    if (!isOnFrame(touch)) close();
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
    if (closesOnOutsideTap) dialog->closeOnAnyTap();
    dialog->addAcceptCallBack(accept);
    dialog->AddCancelCallBack(cancel);
    scene->addChild(dialog, 1000, kTag);
    return dialog;
}

void commonSetting::destoryCommonSettingLayer() {
    if (auto* dialog = getCommonSetting()) dialog->close();
}

commonSetting* commonSetting::getCommonSetting() {
    if (beingAnswered && beingAnswered->getParent()) return beingAnswered;
    return static_cast<commonSetting*>(newestOnStage(
        [](ModalPopup* popup) { return popup->getTag() == kTag && dynamic_cast<commonSetting*>(popup); }));
}
