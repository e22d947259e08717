#pragma once

#include "Classes/core/ItemKind.h"
#include "demo/server/PlayerState.h"
#include "sharedata.pb.h"
#include "tests/Online.h"
#include "tests/Player.h"

// A player on the demo server. What popups would show is noted down.
class OnlinePlayer : public PlayerOn<Online> {
protected:
    struct Item {
        int id, count;
    };
    static shareproto::item_list_t items(std::initializer_list<Item> items) {
        shareproto::item_list_t list;
        for (auto [id, count] : items) {
            auto* item = list.add_items();
            item->set_item_id(static_cast<uint32_t>(id));
            item->set_count(count);
        }
        return list;
    }

    // After a round of play both sides own the same, down to the last coin.
    void expectServerToAgree() {
        auto there = server.player();
        for (auto [id, count] : there->items) EXPECT_EQ(tools().getItemNum(static_cast<int>(id)), count) << id;
        for (int value : {kGoldItem, kDiamondItem, kPowerItem})
            EXPECT_EQ(tools().getItemNum(value), there->count(static_cast<uint32_t>(value))) << value;
        EXPECT_EQ(tools().exp, static_cast<int>(there->experience));
        EXPECT_EQ(tools().bag.worn.size() + tools().bag.wornByHousekeeper.size(), there->clothes.size());
    }
};
