#include "Classes/room/HelloWorld.h"

#include <algorithm>
#include <numeric>

#include "Classes/HomeScene/home/uiLayer.h"
#include "Classes/avatar/room/virtualPlayer.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/social/chat/CChatProxy.h"
#include "Classes/town/npcs/NPCManager.h"
#include "engine/base/Format.h"
#include "engine/base/Platform.h"
#include "engine/draw/RenderTexture.h"
#include "engine/scene/Action.h"
#include "engine/scene/Scene.h"

namespace {

constexpr int kLargestHome = 36;
constexpr int kDecorateMenuTag = 2, kExpandButtonTag = 999;  // in the home's display
constexpr int kFirstGuideId = 2, kFirstTownCharacterId = 201, kTownGuideId = 999, kFirstUserId = 1000;
constexpr int kMostHighFives = 5;

}  // namespace

bool HelloWorld::init() {
    if (!virtualHelloWorld::init()) return false;
    createFurnitureControllerPanel();
    if (MyTools::GetInstance()->isRoomWorld()) offerGroundItemButtons();
    return true;
}

void HelloWorld::onEnter() {
    virtualHelloWorld::onEnter();
    const MyTools* tools = MyTools::GetInstance();
    if (tools->isPublicWorld() && tools->sc_nowUserID == 0) setWallState(false);
}

void HelloWorld::onExit() {
    virtualHelloWorld::onExit();
    CChatProxy::getInstance()->close();
}

void HelloWorld::refreshRoom() {
    virtualHelloWorld::refreshRoom();
    if (MyTools::GetInstance()->sc_nowRoomScale < kLargestHome) return;
    if (Node* expand = sceneChild({uiLayer::kTag, kDecorateMenuTag, kExpandButtonTag})) expand->setVisible(false);
}

void HelloWorld::initFurnitureData() {
    virtualHelloWorld::initFurnitureData();
    const MyTools* tools = MyTools::GetInstance();
    if (tools->sc_nowRoomID == kCoupleRoom && tools->isOwnRoom()) addRecords(tools->nowFurniture, true);
}

void HelloWorld::initPlayerData() {
    virtualHelloWorld::initPlayerData();
    addHouseKeeper();
    if (MyTools::GetInstance()->isPublicWorld())
        runAction(act::repeatForever(act::after(30, method(this, &HelloWorld::showRandomJiZhangButton))));
}

void HelloWorld::refreshAllPlayer() {
    virtualHelloWorld::refreshAllPlayer();
    addHouseKeeper();
}

void HelloWorld::addHouseKeeper() {
    MyTools* tools = MyTools::GetInstance();
    if (tools->isCPRoomWorld()) tools->cleanSCNowUserHouseKeeperClothesArr();  // couples have none
    createHouseKeeper();
}

void HelloWorld::showRandomJiZhangButton() {
    const auto others = getOtherPlayerArr()->all<virtualPlayer>();
    auto hasBubble = [](const virtualPlayer* avatar) { return avatar->getChildByTag(baseGroundItem::kButtonTag); };
    const auto offers = std::ranges::count_if(
        others, [&](const virtualPlayer* avatar) { return avatar->getUserID() >= kFirstUserId && hasBubble(avatar); });
    if (offers >= kMostHighFives) return;
    for (const auto& avatar : others)
        if (avatar->getUserID() >= kFirstTownCharacterId && !hasBubble(avatar))
            return avatar->showButton("jizhang_pao.png");
}

void HelloWorld::clipWindowFucn() {
    constexpr Point kBackCornerInView{-73, -556};
    auto* canvas = MyTools::GetInstance()->isOwnRoom() ? RenderTexture::create(504, 272) : nullptr;
    if (!canvas) return;
    auto avatars = getOtherPlayerArr()->all<virtualPlayer>();
    if (getPlayer1()) avatars.emplace_back(getPlayer1());

    for (const auto& avatar : avatars) avatar->setVisible(false);
    canvas->begin();
    for (Layer* layer : {getWallLayer(), getGroundLayer(), getCarpetLayer(), getGroundItemsLayer()}) {
        const Point usual = layer->getPosition();
        layer->setPosition(kBackCornerInView);
        canvas->visit(layer);
        layer->setPosition(usual);
    }
    canvas->end();
    for (const auto& avatar : avatars) avatar->setVisible(true);

    const auto name = format("%d_%dtingyuan.png", MyTools::getSelfUserId(), MyTools::GetInstance()->sc_nowRoomID);
    logLine("路径：%s%s", platform().writableFolder(), name);
    canvas->saveToFile(name);
}

void HelloWorld::noviceGuide_delayDeleteNPC2(float) {
    MyTools* tools = MyTools::GetInstance();
    if (!tools->isPublicWorld()) return;
    if (auto* display = sceneChild<uiLayer>(uiLayer::kTag)) display->showButtonsHiddenByGuide();
    if (getPlayer(kFirstGuideId)) deletePlayer(kFirstGuideId);
    for (const auto& avatar : getOtherPlayerArr()->all<Node>()) avatar->setVisible(true);
    if (getOtherPlayerArr()->count() > 1) return;

    const Point tile = getRandomCanPlaceTiledPoint();
    RoomUser guide{kTownGuideId, static_cast<int>(tile.x), static_cast<int>(tile.y),
                   NPCManager::getInstance()->get_npc_name_by_id(kTownGuideId)};
    std::vector<int> clothIds;
    NPCManager::getInstance()->get_npc_cloth(kTownGuideId, clothIds);
    std::vector<int> uniqueIds(clothIds.size());
    std::iota(uniqueIds.begin(), uniqueIds.end(), 10'000);
    for (std::size_t i = 0; i < clothIds.size(); ++i) guide.clothes.push_back({uniqueIds[i], clothIds[i], kClothWorn});
    tools->userListAdd(guide);
    const std::vector<int> states(clothIds.size(), kClothWorn);
    getOtherPlayerArr()->add(createPlayer(kTownGuideId, guide.name, 0, 0, tile, true, uniqueIds, clothIds, states));
}
