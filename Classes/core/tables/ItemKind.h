#pragma once

// What a thing is, told by its id: each kind has 100,000 ids.
enum class ItemKind {
    None = 0,
    Furniture = 1,
    Cloth = 2,
    Common = 3,     // consumables, materials, blueprints
    Attribute = 4,  // the player's own values, see below
    Token = 5,
    GiftBag = 6,
};

constexpr ItemKind itemKind(int itemId) {
    return itemId >= 100'000 && itemId < 700'000 ? static_cast<ItemKind>(itemId / 100'000) : ItemKind::None;
}

// The player's values as items, for prices and rewards.
constexpr int kPowerItem = 400001;
constexpr int kGoldItem = 400002;
constexpr int kDiamondItem = 400003;
constexpr int kLevelItem = 400005;
constexpr int kCoupleLevelItem = 400006;
constexpr int kExpItem = 400008;
constexpr int kCoupleIntimacyItem = 400009;

constexpr int kArenaToken = 500'001;                    // won in duels, for the arena's shop
constexpr int kRoses = 300'002, kForgetLove = 300'003;  // to propose, and to part
