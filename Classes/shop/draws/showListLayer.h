#pragma once

#include <string>
#include <vector>

#include "Classes/shop/draws/showItemListManager.h"
#include "Classes/ui/List.h"
#include "Classes/ui/Popup.h"

// All that a capsule machine can give: the items of a show list under their titles, four in a row.
class showListLayer : public Popup<showListLayer> {
public:
    static constexpr Place kPlace{.tag = 490, .z = 200, .priority = -640};

    struct Row {
        enum Kind { kTitle, kFirst, kMiddle, kLast } kind;  // of a group's only row of items: the first
        std::string title;
        std::vector<int> itemIds;  // 0 leaves its place empty
    };
    static std::vector<Row> initData(const shopList::Groups& groups);

    static void createShowListLayer(int id) { open(id); }
    static showListLayer* getShowListLayer() { return find(); }
    static void destoryShowListLayer() { closeIfOpen(); }

    explicit showListLayer(int id) : listId(id) {}
    bool init() override;
    void BtnBack() { close(); }
    bool isTitleLine(int row) const;
    std::string getTitleName(int row) const;  // "" for a row of items

private:
    int listId;
    List<Row> rows_;
};
