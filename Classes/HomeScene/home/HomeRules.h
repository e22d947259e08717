#pragma once

#include <optional>
#include <string>
#include <vector>

#include "Classes/core/player/Bag.h"
#include "engine/base/Geometry.h"
#include "engine/base/Values.h"

class furnitureItemDetail;

// The rules of a home that need no screen.
namespace home {

constexpr int kNewRoomScale = 18;

void report(const char* label);  // a tap, to the analytics
bool isOwn();                    // the home that is shown
bool isCouples();
void enter(int owner, int room);
bool isOnTheWay();  // until the server has let the player into a home, or refused

// ---- Furniture

// One kind of furniture in the panel.
struct Stock {
    Ref<furnitureItemDetail> record;  // a copy in storage if there is one; null: a cell that leads to the shop
    int placed = 0, owned = 0;

    bool operator==(const Stock&) const = default;
};
// By item id, without the partner's pieces. Sub-type 0: all.
std::vector<Stock> stockOf(const Array& records, int subType);
bool isPlacedAlike(const furnitureItemDetail& a, const furnitureItemDetail& b);
bool isSurface(const furnitureItemDetail& record);  // a wallpaper or a floor

// ---- Prices

struct Price {
    int gold = 0, diamonds = 0;
    std::vector<ItemCount> items;
};

struct Expansion {
    int rowNumber = 0;  // from 1
    int newScale = 0;   // 0: the room is as large as rooms get
    int needLevel = 0;
    Price price;  // in one currency: gold, where the table names both
};
std::optional<Expansion> expansionOf(int scale);
bool canAfford(const Price& price);

struct RoomOffer {
    Price price;
    int needLove = 0;
};
RoomOffer offerOf(int room);

// ---- The housekeeper's talk

struct TypedPiece {
    std::string text;  // a character or a name; empty for a colour mark
    Color3 color;
};
std::vector<TypedPiece> piecesOf(const std::string& line, const std::string& player, const std::string& housekeeper);

}  // namespace home
