#include "Classes/arena/searchEmenyDat.h"

#include "Classes/arena/AreanHelloWorld.h"
#include "Classes/core/LogoutSteps.h"
#include "Classes/core/player/MyTools.h"
#include "engine/base/Format.h"

static const AtLogout freeSearchEmenyDat(LogoutStep::searchEmenyDat, &searchEmenyDat::destoryInstance);

searchEmenyDat::searchEmenyDat() {
    setChallengeTime(1);
    setChallengeSuccess(true);
}

void searchEmenyDat::recordScore() {
    setRecordScore(getScore());
    setRecordRank(getRank());
    setRecordChallengeTime(getChallengeTime());
}

void searchEmenyDat::addEmenyInfo(const _strCompetitor& competitor) {
    auto& known = competitors_[competitor.userid];
    if (!known) known = make<_strCompetitor>();
    copyEmenyInfo(*known, competitor);
    known->isShowwing = false;
    known->pos = {9999, 9999};  // the room finds a place
}

void searchEmenyDat::copyEmenyInfo(_strCompetitor& to, const _strCompetitor& from) {
    _strCompetitor merged = from;
    for (auto list : {&_strCompetitor::clothUid, &_strCompetitor::clothId, &_strCompetitor::clothState,
                      &_strCompetitor::sub_clothUid, &_strCompetitor::sub_clothId, &_strCompetitor::sub_clothState,
                      &_strCompetitor::skillid, &_strCompetitor::quality, &_strCompetitor::level,
                      &_strCompetitor::equipPos, &_strCompetitor::unlockTime})
        (merged.*list).insert((merged.*list).begin(), (to.*list).begin(), (to.*list).end());
    to = merged;
}

_strCompetitor* searchEmenyDat::getEmenyInfoByTarn(int userId) const {
    auto found = competitors_.find(userId);
    return found == competitors_.end() ? nullptr : found->second.get();
}

void searchEmenyDat::cleanEmenyMap() {
    auto* room = AreanHelloWorld::getAreanHelloWorld();
    for (const auto& [userId, competitor] : competitors_) {
        if (room) room->deletePlayer(userId);
        MyTools::GetInstance()->userListDelete(userId);
    }
    competitors_.clear();
}

static std::string bestKey(int subjectId, const char* what) {
    return format("Arean_%d_%d_%s", MyTools::getSelfUserId(), subjectId, what);
}

int searchEmenyDat::getSubjectHighScore(int subjectId) const {
    return MyTools::getIntegerForKey(bestKey(subjectId, "HighScore"));
}

void searchEmenyDat::setMaxScoreClothInfo(int score, const std::vector<int>& clothIds) {
    if (score < getMaxScore()) return;
    std::string clothes;
    for (int id : clothIds) clothes += (clothes.empty() ? "" : "|") + std::to_string(id);
    const std::string key = bestKey(getSubject_id(), "HighClothVec");
    MyTools::setIntegerForKey(bestKey(getSubject_id(), "HighScore"), score);
    MyTools::setCCStringForKey(key, clothes);
    logLine("%s = %s", key, clothes);
}
