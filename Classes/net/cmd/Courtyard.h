#pragma once

// The commands of courtyards, message boards and flowers.
namespace cmd {

constexpr int kEnterCourtyard = 1200;
constexpr int kLeaveCourtyard = 10100;
constexpr int kFindCourtyard = 1207;
constexpr int kPlant = 1201;
constexpr int kHarvest = 1202;
constexpr int kWish = 1203;
constexpr int kAddPot = 1204;
constexpr int kGetPlants = 1205;
constexpr int kPlanted = 10101;
constexpr int kHarvested = 10102;
constexpr int kPotAdded = 10104;
constexpr int kWished = 10105;
constexpr int kGetMessages = 1038;
constexpr int kMessageWritten = 10103;
constexpr int kPickFlower = 1026;
constexpr int kFeedFlower = 1048;
constexpr int kGiveFlower = 1135;
constexpr int kGetGivenFlowers = 1136;

}  // namespace cmd
