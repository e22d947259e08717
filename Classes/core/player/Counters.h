#pragma once

// The keys of the player's counters, which the server keeps: see commonDataManager. Each mission has some of its own in
// "table/levels.xml", and each feature guide one: NoviceGuideManager::kFirstModel.
namespace counter {

// ---- The story
constexpr int kPassedGate = 70'000'000, kPassedMain = 70'000'001, kPassedBranch = 70'000'002;
constexpr int kPassedHardGate = 70'000'013, kPassedHardMain = 70'000'014, kPassedHardBranch = 70'000'015;
constexpr int kStoryRoom = 80'005'001, kStoryTask = 80'005'002, kStorySkipMark = 80'005'003;

// ---- Daily things
constexpr int kPowerTime = 70'000'003;  // when the last point of stamina came, in server seconds
constexpr int kNoonPower = 11'000'005, kEveningPower = 11'000'006, kNightPower = 11'000'007;  // whether it was taken
constexpr int kSignedToday = 11'000'004, kDaysSigned = 70'000'028, kSignGifts = 70'000'031;
constexpr int kTimedTaskEnd = 70'000'030;  // in server seconds
constexpr int kVipGifts = 70'000'012;      // a bit for each level from 1

// ---- Couples
constexpr int kPartner = 70'000'025;  // user id, 0 when single
constexpr int kIntimacy = 70'000'027, kCouplePrizes = 70'000'033;

// ---- The town. A bit for each point that was dug at: a key for each of the maps 1 to 5, and one for all others.
constexpr int kDigsLeft = 70'000'032, kDugOnFirstMap = 11'000'008, kDugElsewhere = 11'000'013;
constexpr int kClueRewards = 20'000'000;  // a bit for each map

// ---- The account
constexpr int kAccountFlags = 70'000'016, kPhoneIsBound = 80'000'215;
constexpr int kGuideCheckPoint = 80'000'001, kGuideLogged = 80'000'015;
constexpr int kHousekeeperNamed = 71'001'204;
constexpr int kArenaRank = 71'001'112;  // the progress of an achievement: the lower the better

}  // namespace counter
