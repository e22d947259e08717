// What this folder declares and nobody has built yet. Building a feature deletes its lines here.
#include "Classes/core/Pending.h"

#include "Classes/arena/AreanHelloWorld.h"
#include "Classes/arena/AreanUILayer.h"
#include "Classes/arena/EquipSkillLayer.h"
#include "Classes/arena/RankingList.h"
#include "Classes/arena/searchEmenyDat.h"
#include "Classes/arena/showArenaPKScene.h"

AreanHelloWorld* AreanHelloWorld::getAreanHelloWorld() {
    PENDING();
    return nullptr;
}
void AreanHelloWorld::ChallengeCallBack() { PENDING(); }
void AreanHelloWorld::addItems(const std::vector<int>&, const std::vector<int>&) { PENDING(); }

EquipSkillLayer* EquipSkillLayer::create() {
    PENDING();
    return nullptr;
}
std::string EquipSkillLayer::getSkillNameBySkillId(int) {
    PENDING();
    return {};
}
void EquipSkillLayer::saveSkillSlotSuccess() { PENDING(); }
void EquipSkillLayer::refreshView() { PENDING(); }
void EquipSkillLayer::showClickSkillBtnLevelUp(Object*) { PENDING(); }

RankingList* RankingList::create(int) {
    PENDING();
    return nullptr;
}
void RankingList::netCallBack(const std::vector<int>&, const std::vector<int>&, const std::vector<std::string>&,
                              const std::vector<int>&, const std::vector<std::vector<int>>&, const std::vector<int>&,
                              int, int, int) {
    PENDING();
}

void searchEmenyDat::showSearchEmenyLayer() { PENDING(); }
void searchEmenyDat::searchEmenyCallBack() { PENDING(); }
void searchEmenyDat::enterAreanRoom() { PENDING(); }
const _strSubject* searchEmenyDat::getSubjectInfo() const {
    PENDING();
    return nullptr;
}
std::vector<int> searchEmenyDat::getMaxScoreClothIdVec() {
    PENDING();
    return {};
}

Scene* showArenaPKScene::scene(int, int, int, const std::vector<int>&, const std::string&, int, const std::vector<int>&,
                               const std::vector<roundOne>&, const std::vector<roundOne>&) {
    PENDING();
    return nullptr;
}
void showArenaPKScene::showCommentCallBack(int, int) { PENDING(); }

AreanUILayer* AreanUILayer::createAreanUILayer() {
    PENDING();
    return nullptr;
}

AreanHelloWorld* AreanHelloWorld::create() {
    PENDING();
    return nullptr;
}

void searchEmenyDat::initAreanRoomInfo() { PENDING(); }
