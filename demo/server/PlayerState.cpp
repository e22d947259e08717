#include "demo/server/PlayerState.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "demo/server/Answers.h"
#include "engine/io/Xml.h"

namespace {

constexpr uint32_t kUserId = 10'001, kGirl = 1, kPlayer = 1, kHousekeeper = 2;

std::multimap<std::string, Owns::Gift>& gifts() {
    static std::multimap<std::string, Owns::Gift> gifts;
    return gifts;
}

// Whatever the item table holds, but for the values.
void giveSomeOfEverything(PlayerState& player) {
    constexpr int kFurniture = 1, kCloth = 2, kValue = 4;
    XmlTable table("table/itemXmlData.xml");
    for (XmlRow group : table.root())
        for (XmlRow item : group) {
            const int id = item.number("ID"), kind = id / 100'000;
            if (kind == kValue || (kind == kCloth && player.count(id) > 0)) continue;
            player.give(id, kind == kCloth ? 1 : kind == kFurniture ? 2 : 20);
        }
}

void makeAdvanced(PlayerState& player) {
    player.createRole("米拉", kGirl);
    player.money = 50'000;
    player.diamonds = 2000;
    player.experience = 4000;
    player.stamina = 100;
    player.greeting = "今天也要漂漂亮亮的";
    player.housekeeper = "巴泽";
    player.giveAndWear({200'034, 200'035, 200'410, 200'412, 200'409, 200'513}, kHousekeeper);
    giveSomeOfEverything(player);
}

}  // namespace

Owns::Owns(const std::string& player, Gift gift) {
    if (!player.empty() && std::ranges::count(PlayerState::names(), player) == 0)
        throw std::logic_error("the demo server has no player \"" + player + "\"");
    gifts().emplace(player, std::move(gift));
}

static std::vector<Owns::Gift>& renewals() {
    static std::vector<Owns::Gift> renewals;
    return renewals;
}

EachDay::EachDay(Owns::Gift renew) { renewals().push_back(std::move(renew)); }

static void renew(PlayerState& player) {
    for (const auto& renewal : renewals()) renewal(player);
}

void EachDay::keepUp(PlayerState& player) {
    const std::tm now = serverDate();
    const int today = 1000 * now.tm_year + now.tm_yday;
    const int before = std::exchange(player.day, today);
    if (before && before != today) renew(player);
}

std::vector<std::string> PlayerState::names() { return {"new", "advanced"}; }

std::optional<PlayerState> PlayerState::named(const std::string& name) {
    if (std::ranges::count(names(), name) == 0) return std::nullopt;
    PlayerState player;
    if (name == "advanced") makeAdvanced(player);
    renew(player);
    for (const auto& [who, gift] : gifts())
        if (who.empty() || who == name) gift(player);
    return player;
}

void PlayerState::createRole(const std::string& name, uint32_t chosenSex) {
    userId = kUserId;
    nick = name;
    sex = chosenSex;
    createdAt = serverTime();
    if (sex == kGirl)
        giveAndWear({200'005, 200'022, 200'660, 200'662}, kPlayer);
    else
        giveAndWear({201'206, 200'030, 200'410, 200'412, 200'513}, kPlayer);
}

void PlayerState::give(uint32_t itemId, int32_t count) {
    if (uint32_t* amount = value(itemId))
        *amount += static_cast<uint32_t>(count);
    else
        items[itemId] += count;
    if (count > 0) gotAt[itemId] = serverTime();
}

int32_t PlayerState::count(uint32_t itemId) {
    const uint32_t* amount = value(itemId);
    return amount ? static_cast<int32_t>(*amount) : items[itemId];
}

void PlayerState::giveAndWear(const std::vector<uint32_t>& clothIds, uint32_t wearer) {
    for (uint32_t cloth : clothIds) {
        give(cloth, 1);
        clothes.push_back({++lastClothUid, cloth, wearer});
    }
}

std::vector<uint32_t> PlayerState::outfit() const {
    std::vector<uint32_t> worn;
    for (const auto& cloth : clothes)
        if (cloth.worn == kPlayer) worn.push_back(cloth.clothId);
    return worn;
}

uint32_t PlayerState::data(uint32_t key) const {
    auto found = commonData.find(key);
    return found == commonData.end() ? 0 : found->second;
}

uint32_t* PlayerState::value(uint32_t itemId) {
    switch (itemId) {
        case kStamina: return &stamina;
        case kGold: return &money;
        case kDiamonds: return &diamonds;
        case kExperience: return &experience;
        default: return nullptr;
    }
}
