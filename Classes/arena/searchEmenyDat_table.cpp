// The arena's table, and what follows from it: seasons and levels.
#include <algorithm>
#include <cmath>

#include "Classes/arena/searchEmenyDat.h"
#include "Classes/core/tables/XMLParser.h"
#include "Classes/core/util/Clock.h"
#include "Classes/core/util/Lookup.h"
#include "Classes/core/util/Numbers.h"
#include "Classes/core/util/Text.h"
#include "engine/base/Format.h"
#include "engine/io/Xml.h"

namespace {

enum Section { kSubjects, kSeasons, kLevelScores, kLevels };  // by their position, whatever their names
constexpr int kHighestScore = 900;                            // more makes no higher level

std::string picture(XmlRow row, const char* attribute) { return std::string("ui/arenaUI/") + row.text(attribute); }

_strSubject* readSubject(XmlRow row) {
    auto* subject = make<_strSubject>();
    subject->id = row.number("id");
    subject->name = row.text("name");
    subject->Label = row.text("Label");
    subject->KeyLabel = row.text("KeyLabel");
    subject->MainLabelAdd = row.number("MainLabelAdd");
    subject->Style = row.number("Style");
    subject->StyleMode = row.number("StyleMode");
    subject->IgnoreClothes = row.number("IgnoreClothes");
    subject->describe = row.text("des1");
    subject->describe2 = row.text("des2");
    subject->hutId = row.number("hutId");
    subject->NameSprite = picture(row, "NameImage");
    std::vector<int> tile = splitToVec(row.text("initial_location"), ",");
    tile.resize(2);
    subject->initPos = {static_cast<float>(tile[0]), static_cast<float>(tile[1])};
    return subject;
}

_strSeason* readSeason(XmlRow row) {
    auto* season = make<_strSeason>();
    season->id = row.number("id");
    season->subject = row.text("subject");
    season->rank_id = row.number("rank_id");
    season->start_time = row.text("start_time");
    season->end_time = row.text("end_time");
    return season;
}

_strLevelNameAndImage* readLevel(XmlRow row) {
    auto* level = make<_strLevelNameAndImage>();
    level->id = row.number("index");
    level->name = picture(row, "des");
    level->image = picture(row, "image");
    return level;
}

template <class Record, class Field>
Field fieldOf(const std::map<int, Ref<Record>>& table, int id, Field Record::*field) {
    const Record* record = findObject(table, id);
    return record ? record->*field : Field();
}

int stepsBegun(int points, int pointsAStep) { return static_cast<int>(std::ceil(ratio(points, pointsAStep))); }

}  // namespace

void searchEmenyDat::readArena_InfoXML() {
    if (std::exchange(loaded_, true)) return;
    const XmlTable table("table/arena_info.xml");
    const XmlRow root = table.root();
    for (XmlRow row : root.child(kSubjects)) subjects_[row.number("id")] = readSubject(row);
    for (XmlRow row : root.child(kSeasons)) seasons_[row.number("id")] = readSeason(row);
    setBigLevelNeed(root.child(kLevelScores).number("level_score"));
    setSmallLevelNeed(root.child(kLevelScores).number("sublevel_score"));
    for (XmlRow row : root.child(kLevels)) levels_[row.number("index")] = readLevel(row);
    for (XmlRow row : root.child("pkwords")) taunts_.emplace_back(row.text("dec"));
}

// ---- Subjects

_strSubject* searchEmenyDat::getSubjectInfoById(int id) const { return findObject(subjects_, id); }
int searchEmenyDat::getHutId(int subjectId) const { return fieldOf(subjects_, subjectId, &_strSubject::hutId); }
std::string searchEmenyDat::getSubjectName(int subjectId) const {
    return fieldOf(subjects_, subjectId, &_strSubject::name);
}
std::string searchEmenyDat::getSubjectDes(int subjectId) const {
    return fieldOf(subjects_, subjectId, &_strSubject::describe);
}
Point searchEmenyDat::getSubjectInitPos(int subjectId) const {
    return fieldOf(subjects_, subjectId, &_strSubject::initPos);
}

std::string searchEmenyDat::getSubjectNameSprite(int subjectId) const {
    return fieldOf(subjects_, subjectId, &_strSubject::NameSprite);
}

void searchEmenyDat::getLabelVecBySubId(int subjectId, std::vector<int>& labels) const {
    if (const auto* subject = getSubjectInfoById(subjectId))
        for (int label : splitToVec(subject->Label, ",")) labels.push_back(label);
}

// ---- Seasons

_strSeason* searchEmenyDat::getSeasonInfoById(int id) const { return findObject(seasons_, id); }

bool searchEmenyDat::splitTime(const std::string& written, _StrTime* time) const {
    if (!time) return false;
    const std::size_t blank = written.find(' ');
    const auto date = splitToVec(written.substr(0, blank), "-");
    const auto clock = splitToVec(blank == std::string::npos ? "" : written.substr(blank + 1), ":");
    if (date.size() != 3 || clock.size() != 3) {
        logLine(" time is error: %s", written);
        return false;
    }
    time->years = date[0];
    time->months = date[1];
    time->days = date[2];
    time->hours = clock[0];
    time->minutes = clock[1];
    time->seconds = clock[2];
    return true;
}

bool searchEmenyDat::getSeasonBeginTimeBySeasonId(int id, _StrTime* time) const {
    const auto* season = getSeasonInfoById(id);
    return season && splitTime(season->start_time, time);
}

bool searchEmenyDat::getSeasonEndedTimeBySeasonId(int id, _StrTime* time) const {
    const auto* season = getSeasonInfoById(id);
    return season && splitTime(season->end_time, time);
}

int searchEmenyDat::getSeasonLastTimeBySeasonId(int id) const {
    const auto* season = getSeasonInfoById(id);
    long start = 0, end = 0;
    if (!season || time_str_to_long(season->start_time, start) < 0 || time_str_to_long(season->end_time, end) < 0)
        return 0;
    const long left = end - time_get_current_time_with_server_long();
    return left > 0 ? get_days_by_long(left) : 0;
}

std::string searchEmenyDat::getSeasonTimeShow(int id) const {
    _StrTime start, end;
    if (!getSeasonBeginTimeBySeasonId(id, &start) || !getSeasonEndedTimeBySeasonId(id, &end)) return {};
    auto padded = [](int number) { return format("%02d", number); };
    return text("arenaSearchPlayerDat_dateFromToEnd", padded(start.months), padded(start.days), padded(end.months),
                padded(end.days));
}

// ---- Levels

int searchEmenyDat::getBigLevel(int score) const {
    if (score == 0 || getBigLevelNeed() <= 0) return 1;
    const int highest = static_cast<int>(levels_.size());
    return score < 0 ? highest : std::min(stepsBegun(std::min(score, kHighestScore), getBigLevelNeed()), highest);
}

int searchEmenyDat::getSmallLevel(int score) const {
    if (score == 0 || getBigLevelNeed() <= 0 || getSmallLevelNeed() <= 0) return 0;
    const int stars = stepsBegun(std::min(score, kHighestScore) % getBigLevelNeed(), getSmallLevelNeed());
    return stars == 0 ? kStars : stars;
}

int searchEmenyDat::getSmallLevelWithBigLevel(int level) const {
    if (level == getBigLevel()) return getSmallLevel();
    return level < getBigLevel() ? kStars : 0;
}

std::string searchEmenyDat::getBigLevelNameWithLevel(int level) const {
    return fieldOf(levels_, level, &_strLevelNameAndImage::name);
}

std::string searchEmenyDat::getBigLevelImageNameWithLevel(int level) const {
    return fieldOf(levels_, level, &_strLevelNameAndImage::image);
}

int searchEmenyDat::getCallengeState(int level) const {
    if (level < 0) return AREAN_NONE;
    if (level == getBigLevel()) return AREAN_IS_IN;
    return level > getBigLevel() ? AREAN_UNOPEN : AREAN_CALLENGED;
}
