#include "Classes/social/profiles/playerInfoDat.h"

#include <algorithm>

#include "Classes/core/player/MyTools.h"
#include "Classes/core/util/Clock.h"

playerInfoDat* playerInfoDat::getInstance() {
    static playerInfoDat instance;
    return &instance;
}

_strPlayerInfo* playerInfoDat::getPlayerInfoByUserId(int userId) const {
    auto known = players_.find(userId);
    return known == players_.end() ? nullptr : known->second.get();
}

int playerInfoDat::getConstellationId(long seconds) const {
    constexpr int kFirstDay[] = {20, 19, 21, 20, 21, 22, 23, 23, 23, 24, 23, 22};  // of the sign that begins that month
    std::tm date;
    if (!long_to_year_month_day(seconds, &date)) return 0;
    const bool begun = date.tm_mday >= kFirstDay[date.tm_mon - 1];
    return (date.tm_mon + (begun ? 9 : 8)) % 12 + 1;
}

// The record stays the same object: screens may hold it.
void playerInfoDat::addPlayerInfo(const _strPlayerInfo* info) {
    if (!info) return;
    auto& known = players_[info->userId];
    if (!known) known = make<_strPlayerInfo>();
    *known = *info;
    constexpr int kSigns = 12;  // above that it is a moment
    if (known->birthday > kSigns) known->birthday = getConstellationId(known->birthday);
    known->birthday = std::clamp(known->birthday, 0, kSigns);
}

void playerInfoDat::addPlayerToSendFlawerList(int userId) {
    if (!std::ranges::count(flowersGivenTo_, userId)) flowersGivenTo_.push_back(userId);
    refreshGiveFlowerShow();
}

void playerInfoDat::modifyGreen(const std::string& greeting) {
    if (auto* self = getPlayerInfoByUserId(MyTools::getSelfUserId())) self->greeting = greeting;
}

void playerInfoDat::modifyTitle(int titleId) {
    MyTools::setIntegerForKey("titleId", titleId);
    if (auto* self = getPlayerInfoByUserId(MyTools::getSelfUserId())) self->title = titleId;
}
