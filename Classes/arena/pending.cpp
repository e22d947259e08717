// What this folder declares and nobody has built yet. Building a feature deletes its lines here.
#include "Classes/core/Pending.h"

#include "Classes/arena/AreanHelloWorld.h"
#include "Classes/arena/EquipSkillLayer.h"
#include "Classes/arena/RankingList.h"
#include "Classes/arena/popupClothesDetail.h"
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

popupClothesDetail* popupClothesDetail::create() {
    PENDING();
    return nullptr;
}
void popupClothesDetail::setItemInfoWithId(int, int) { PENDING(); }
void popupClothesDetail::setLayerType(int) { PENDING(); }
void popupClothesDetail::showGetWay(bool) { PENDING(); }

RankingList* RankingList::create(int) {
    PENDING();
    return nullptr;
}
void RankingList::netCallBack(const std::vector<int>&, const std::vector<int>&, const std::vector<std::string>&,
                              const std::vector<int>&, const std::vector<std::vector<int>>&, const std::vector<int>&,
                              int, int, int) {
    PENDING();
}

searchEmenyDat* searchEmenyDat::getInstance() {
    static searchEmenyDat instance;
    return &instance;
}
void searchEmenyDat::destoryInstance() { PENDING(); }
void searchEmenyDat::recordScore() { PENDING(); }
void searchEmenyDat::showSearchEmenyLayer() { PENDING(); }
void searchEmenyDat::cleanEmenyMap() { PENDING(); }
void searchEmenyDat::addEmenyInfo(const _strCompetitor&) { PENDING(); }
void searchEmenyDat::searchEmenyCallBack() { PENDING(); }
void searchEmenyDat::saveSubjectClothes(const std::vector<int>&) { PENDING(); }
std::vector<int> searchEmenyDat::getSubjectClothes() const {
    PENDING();
    return {};
}
void searchEmenyDat::setMaxScoreClothInfo(int, const std::vector<int>&) { PENDING(); }
void searchEmenyDat::getSelfSeasonRank() { PENDING(); }

Scene* showArenaPKScene::scene(int, int, int, const std::vector<int>&, const std::string&, int, const std::vector<int>&,
                               const std::vector<roundOne>&, const std::vector<roundOne>&) {
    PENDING();
    return nullptr;
}
void showArenaPKScene::showCommentCallBack(int, int) { PENDING(); }
