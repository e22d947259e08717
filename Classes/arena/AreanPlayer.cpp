#include "Classes/arena/AreanPlayer.h"

#include "Classes/arena/ArenaWidgets.h"
#include "Classes/arena/searchEmenyDat.h"
#include "Classes/core/Events.h"
#include "Classes/core/Hooks.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/core/tables/XMLParser.h"
#include "Classes/net/GameNetDelegate.h"
#include "Classes/ui/tipS.h"
#include "engine/anim/Armature.h"
#include "engine/scene/Action.h"

namespace {

constexpr int kAITag = 77777;
constexpr const char* kOpponentChosen = "AREAN_ROOM_SELECT_OTHER_PLAYER";

void springOut(Node* button, float x, float rest) {
    if (!button) return;
    auto sway = [](float y) { return act::easeSineInOut(act::moveBy(2, {0, y})); };
    button->stopAllActions();
    button->setPosition(0, 0);
    button->runAction(act::sequence({act::easeSineOut(act::bezierTo(0.5f, {}, {0.75f * x, 100}, {x, 70})),
                                     act::delay(rest), act::repeatForever(act::sequence({sway(-30), sway(30)}))}));
}

}  // namespace

AreanPlayer* AreanPlayer::create(const std::string& fileName) {
    auto* avatar = make<AreanPlayer>();
    if (avatar) avatar->setPszFileName(fileName);
    return avatar;
}

void AreanPlayer::onEnter() {
    virtualPlayer::onEnter();
    listen(this, kOpponentChosen, method(this, &AreanPlayer::selectOtherPlayerCallBack));
    if (isSelf() || getAIObject()) return;
    setAIObject(playerAIObject::create(playerAIObject::kWanderer));
    addChild(getAIObject(), 0, kAITag);
}

void AreanPlayer::removeAI() { removeChildByTag(kAITag); }

void AreanPlayer::stopAI() {
    if (getAIObject()) getAIObject()->pauseAI();
}

void AreanPlayer::startAI() {
    if (getAIObject()) getAIObject()->restartAI();
}

bool AreanPlayer::canPlayerShowDialog() const {
    return !getChildByTag(kSpeechTag) && !isPlaying(movement::kDefeat) && !isPlaying(movement::kVictory);
}

void AreanPlayer::shibaiCallBack(Armature*, int event, const std::string& name) {
    if (name == movement::kDefeat && event != static_cast<int>(MovementEvent::Start))
        announce("AREAN_PLAYER_SHIBAI_CALLBACK", String::create(format("%d", getUserID())));
}

// ---- The two buttons

bool AreanPlayer::touchPlayer(virtualPlayer* other) {
    auto* opponent = dynamic_cast<AreanPlayer*>(other);
    if (!opponent || opponent->isSelf()) return false;
    reportArenaTouch(19);
    opponent->showChallengeButton();
    return true;
}

void AreanPlayer::showChallengeButton() {
    if (isPlaying(movement::kDefeat)) return;
    announce(kOpponentChosen, String::create(format("%d", getUserID())));
    if (Node* menu = getChallengeMenu())
        menu->setVisible(!menu->isVisible());
    else
        addChallengeMenu();
    if (!isShowChallengeButton()) return;
    Ui(getBtnFastChallenge()).show(arena().getMaxScore() >= 1);
    addAction();
}

void AreanPlayer::addChallengeMenu() {
    Ui menu = Ui(this).addMenu({0, 160}).z(200);
    setChallengeMenu(menu);
    setBtnChallenge(menu.addItem("ui/arenaUI/arena_huanzhuangtiaozhan.png").onTap([this] { BtnChallenge(); }));
    setBtnFastChallenge(menu.addItem("ui/arenaUI/arena_kuaisutiaozhan.png").onTap([this] { BtnFastChallenge(); }));
}

void AreanPlayer::addAction() {
    removeChildByTag(kSpeechTag);
    const float aside = Ui(getBtnChallenge()).size().width / 2 + 10;
    springOut(getBtnChallenge(), -aside, 0);
    springOut(getBtnFastChallenge(), aside, 0.4f);
}

void AreanPlayer::selectOtherPlayerCallBack(Object* userId) {
    const auto* chosen = dynamic_cast<String*>(userId);
    if (chosen && chosen->intValue() != getUserID()) Ui(getChallengeMenu()).hide();
}

bool AreanPlayer::mayBeChallenged() {
    Ui(getChallengeMenu()).hide();
    if (arena().getChallengeTime() == searchEmenyDat::kDuelsOnSubject) {
        tipS::createWithXml("AreanSubjectChallengeTimeZero");
    } else if (arena().getPvp_times() < 1) {
        tipS::createWithXml("AreanNoLastChallengeTime");
        arena_ui::offerAttempts();
    } else if (!arena().getEmenyInfoByTarn(getUserID())) {
        tipS::createWithXml("arenaSerachPlayer_emenyNotExist");
    } else {
        return true;
    }
    return false;
}

void AreanPlayer::BtnChallenge(Object*) {
    reportArenaTouch(20);
    if (!mayBeChallenged()) return;
    logLine("begin enter fitting");
    me().arriveToDress();
    hooks().enterFittingRoom(getUserID());
}

void AreanPlayer::BtnFastChallenge(Object*) {
    reportArenaTouch(21);
    if (!mayBeChallenged()) return;
    const std::string info = arena().getAreanHighScoreInfo();
    if (arena().getMaxScore() < 1)
        tipS::create(text("arenaSerachPlayer_No_HighScore", info));
    else if (const auto clothes = arena().getMaxScoreClothIdVec(); clothes.empty())
        tipS::create(text("arenaSerachPlayer_No_HighScoreClothes", info));
    else
        server().CS_Arena_Start_Pk(getUserID(), clothes, arena().getMaxScoreClothUidVec());
}
