#include "Classes/HomeScene/home/popupBuyRoom.h"

#include "Classes/HomeScene/courtyard/CFlowerHouseProxy.h"
#include "Classes/HomeScene/home/HomeViews.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/core/tables/XMLParser.h"
#include "Classes/net/GameNetDelegate.h"
#include "engine/io/Files.h"
#include "engine/ui/EditBox.h"

namespace {

constexpr int kTitle = 1, kSettings = 2, kOffer = 3, kCancel = 4, kAccept = 5, kPreview = 111;
constexpr int kUnticked = 0, kTicked = 1, kNameHolder = 2;  // of the settings
constexpr int kNeededLove = 4, kUnlocks = 7;                // of the offer
constexpr const char* kUsualPreview = "picture/tingyuanmoren.png";

std::string snapshotOf(int room) {
    const auto file = format("%s%d_%dtingyuan.png", Files::get().writablePath(), MyTools::getSelfUserId(), room);
    return Files::get().size(file) > 0 ? file : kUsualPreview;
}

}  // namespace

bool popupBuyRoom::init() {
    if (editing_)
        showEditView();
    else if (room_ == me().sc_nowUserUnlockedRoom + 1)
        showBuyView();
    else
        showMoveView();
    return true;
}

Ui popupBuyRoom::showCard(const char* title, const std::string& preview, const Ui::Tap& accept) {
    const Ui root = showLayout("homeSetMyHome");
    root[kTitle].text(text(title)).stroke(1);
    root[kCancel].z(10).onTap([this] { close(); });
    root[kAccept].z(10).onTap(accept);
    root[kSettings].show(editing_);
    root[kOffer].show(!editing_);

    const Ui picture = root[kPreview].addSprite(preview).anchor(0, 0).z(10).tag(100);
    if (const Size size = picture.size(), frame = root[kPreview].size(); size.width > 0 && size.height > 0)
        picture.scale(frame.width / size.width, frame.height / size.height);
    return root;
}

void popupBuyRoom::showEditView() {
    settings_ = showCard("popupBuyRoom_title", snapshotOf(room_), [this] { saveSettings(); })[kSettings];
    logLine("选中的小屋ID(%d),默认的小屋ID(%d)", room_, me().sc_defaultRoomID);
    settings_[kUnticked].onTap([this] { setDefaultRoom(true); });
    settings_[kTicked].onTap([this] { setDefaultRoom(false); });
    setDefaultRoom(room_ == me().sc_defaultRoomID);

    const Ui holder = settings_[kNameHolder].z(3);
    const Ui name = holder.addEditBox({200, 30}, 24, 6, holder.middle());
    if (auto* box = name.as<EditBox>()) box->setPlaceholderFontColor(kWhite);
    name.color(kWhite)
        .placeholder(text("popupBuyRoom_inputPlaceHolder"))
        .text(name_)
        .onTyped([this](const std::string& typed) { name_ = typed; });
}

void popupBuyRoom::setDefaultRoom(bool isDefault) {
    isDefaultRoom_ = isDefault;
    settings_[kUnticked].show(!isDefault);
    settings_[kTicked].show(isDefault);
}

void popupBuyRoom::saveSettings() {
    logLine("保存房间名字和默认房间设置");
    if (server().CS_Home_Set_Info(room_, name_, password_) && isDefaultRoom_) server().CS_Set_Default_Room(room_);
}

void popupBuyRoom::showBuyView() {
    logLine("弹出购买小屋面板");
    const Ui panel = showCard("popupBuyRoom_title2", kUsualPreview, [this] {
        if (server().CS_Home_Buy_Room(room_)) close();
    })[kOffer];
    const home::RoomOffer offer = home::offerOf(room_);
    const auto* flower = CFlowerHouseProxy::getInstancePtr()->getInfoById(room_);
    panel[kUnlocks].text(text("popupBuyRoom_openRoomCanUnlock") + (flower ? flower->Name : "") +
                         text("popupBuyRoom_flowerPlant"));
    panel[kNeededLove].number(offer.needLove);
    home::showPrice(panel, offer.price, "popupBuyRoom", false);
}

void popupBuyRoom::showMoveView() {
    logLine("弹出是否跳转小屋面板");
    home::addQuestion(
        ui().addNode({320, 568}), text("popupBuyRoom_needJump"), 213, [this] { close(); },
        [this] {
            logLine("当前的玩家的ID是：%d", me().sc_nowUserID);
            home::enter(me().sc_nowUserID, room_);
            close();
        });
}
