// Wardrobe, shops, capsule machines and the workshop; prices and recipes stand in the content's tables.
#include <algorithm>
#include <random>

#include "demo/server/Trade.h"
#include "online.pb.h"

namespace {

// Upper bound of count in both sell and takeApart. Keeping counts between 1 and 99 also keeps them
// well inside int32_t before they are multiplied.
constexpr uint32_t kMostAtOnce = 99;

// Gives a number from 0 to below - 1. A bound of 0 is raised to 1, because a remainder by zero is
// undefined, so the result is then 0. The generator has no seed of its own, so each run of the
// program draws the same sequence.
uint32_t random(uint32_t below) {
    static std::mt19937 numbers;
    return static_cast<uint32_t>(numbers() % std::max(below, 1u));
}

// Works on a copy of the clothes and stores it only at the end, so a refused request leaves the
// player dressed as before. The undresses go first: a piece taken off one wearer is free again
// when the dresses are counted.
int changeClothes(Session& session, const onlineproto::cs_set_cloth_state& request,
                  onlineproto::sc_set_cloth_state& reply) {
    const uint32_t wearer = request.target_type();
    auto worn = session.player.clothes;
    auto tell = [&](const PlayerState::Cloth& cloth, uint32_t wornNow) {
        auto* changed = reply.add_cloths();
        changed->set_id(cloth.id);
        changed->set_cloth_id(cloth.clothId);
        changed->set_target_type(wornNow);
    };
    for (uint32_t id : request.undresses()) {
        // Matches the wearer too, since the same cloth id can be worn by several wearers at once.
        // What this wearer doesn't have on is skipped without an error.
        auto cloth = std::ranges::find_if(worn, [&](auto& one) { return one.clothId == id && one.worn == wearer; });
        if (cloth == worn.end()) continue;
        tell(*cloth, 0);
        worn.erase(cloth);
    }
    for (uint32_t id : request.dresses()) {
        // Counts the copies worn by everyone, including those put on earlier in this request. With
        // two copies owned and two worn, a third is refused.
        if (std::ranges::count(worn, id, &PlayerState::Cloth::clothId) >= session.player.count(id)) return kBadRequest;
        worn.push_back({++session.player.lastClothUid, id, wearer});
        tell(worn.back(), wearer);
    }
    session.player.clothes = std::move(worn);
    return 0;
}

// Pays first and hands out the goods only when take succeeds. In the shop's row the first child
// holds the goods and the second the price.
int sell(Session& session, const onlineproto::cs_buy_product& request, onlineproto::sc_buy_product& reply) {
    XmlTable shop("table/shop.xml");
    XmlRow product = findRow(shop.root(), request.product_id());
    if (!product || request.count() < 1 || request.count() > kMostAtOnce) return kBadRequest;

    // Multiplies each row of a group by the number bought: a row of 2 pieces with a request for 3
    // gives 6.
    auto amounts = [&](XmlRow group) {
        Amounts all;
        for (XmlRow row : group) {
            auto [itemId, count] = amount(row);
            all.push_back({itemId, count * static_cast<int32_t>(request.count())});
        }
        return all;
    };
    Amounts price = amounts(product.child(1));
    if (!take(session.player, price)) return kTooExpensive;
    list(price, reply.mutable_del_items());
    giveAndList(session.player, amounts(product.child(0)), reply.mutable_add_items());
    return 0;
}

// Draws by weight. With rates of 70, 20 and 10 the total is 100; a draw of 75 leaves 5 after the
// first reward and -15 after the second, so the second is won. The draw is below the total, so
// with rates that aren't negative the loop ends on a reward unless the total is 0.
Amount drawOne(XmlRow rewards) {
    uint32_t total = 0;
    for (XmlRow reward : rewards) total += static_cast<uint32_t>(reward.number("rate"));
    auto drawn = static_cast<int>(random(total));
    for (XmlRow reward : rewards)
        if ((drawn -= reward.number("rate")) < 0) return {static_cast<uint32_t>(reward.number("ID")), 1};
    return {};
}

// One price covers the whole turn of the machine, however many capsules it gives. The rewards are
// the child rows of the machine's own row.
int drawCapsules(Session& session, const onlineproto::cs_get_gashon& request, onlineproto::sc_get_gashon& reply) {
    XmlTable table("table/gashapon.xml");
    XmlRow machine = findRow(table.root(), request.product_id());
    if (!machine) return kBadRequest;
    const bool diamonds = machine.number("PriceType") == 1;
    if (!take(session.player, {{diamonds ? PlayerState::kDiamonds : PlayerState::kGold, machine.number("Price")}}))
        return kTooExpensive;

    reply.set_cost_money(static_cast<uint32_t>(machine.number("Price")));
    reply.set_money_type(diamonds);
    Amounts drawn;
    // Mode is the number of draws. Each is made independently, so the same reward can come up more
    // than once.
    for (int i = 0; i < machine.number("Mode"); ++i) drawn.push_back(drawOne(machine));
    giveAndList(session.player, drawn, reply.mutable_add_items());
    return 0;
}

// What craft needs to know of any kind of making. A result of 0 means that there is no such
// recipe, which is why the empty Recipe serves as a refusal.
struct Recipe {
    Amounts materials;
    int gold = 0;
    uint32_t result = 0;
};

// Of clothes made from a design (0), advanced (1) or dyed (2).
Recipe findRecipe(uint32_t clothId, uint32_t kind) {
    // A design costs one print besides the materials in its child rows, and yields the very cloth
    // that was asked for.
    if (kind == 0) {
        XmlTable designs("table/cloth_design.xml");
        XmlRow design = findRow(designs.root(), clothId, "id");
        if (!design) return {};
        Recipe recipe{{{amount(design, "printId").itemId, 1}}, design.number("cost"), clothId};
        for (XmlRow material : design) recipe.materials.push_back(amount(material, "id", "count"));
        return recipe;
    }
    // Here the requested id is the cloth that is used up, in the number the row demands; what
    // comes out is the row's rewardId.
    if (kind == 1) {
        XmlTable advances("table/cloth_update.xml");
        XmlRow advance = findRow(advances.root(), clothId, "id");
        return {{amount(advance, "id", "count")}, advance.number("cost"), amount(advance, "rewardId").itemId};
    }
    // Any other kind is treated as dyeing. The colours are nested in the row of the undyed cloth,
    // so the search goes through each cloth, and the outer row supplies the one piece that is used
    // up with the dye.
    XmlTable colours("table/cloth_colour.xml");
    for (XmlRow cloth : colours.root())
        if (XmlRow colour = findRow(cloth, clothId, "id"))
            return {{{amount(cloth, "id").itemId, 1}, amount(colour, "needColor", "count")},
                    colour.number("cost"),
                    clothId};
    return {};
}

int craft(Session& session, const onlineproto::cs_produce_item& request, onlineproto::sc_produce_item& reply) {
    Recipe recipe = findRecipe(request.itemid(), request.produce_type());
    if (!recipe.result) return kBadRequest;
    // Gold joins a copy of the materials so that one call to take covers the full price. The reply
    // lists the materials alone and tells the gold as cost_money.
    Amounts all = recipe.materials;
    all.push_back({PlayerState::kGold, recipe.gold});
    if (!take(session.player, all)) return kTooExpensive;

    reply.set_produce_type(request.produce_type());
    reply.set_cost_money(static_cast<uint32_t>(recipe.gold));
    list(recipe.materials, reply.mutable_del_items());
    giveAndList(session.player, {{recipe.result, 1}}, reply.mutable_add_items());
    return 0;
}

// Goes through all entries before taking anything, so one unknown cloth or bad count refuses the
// whole request at no cost.
int takeApart(Session& session, const onlineproto::cs_decompose_item& request, onlineproto::sc_decompose_item& reply) {
    XmlTable breaks("table/cloth_break.xml");
    Amounts clothes, gained;
    for (const auto& item : request.items()) {
        XmlRow row = findRow(breaks.root(), item.item_id(), "id");
        if (!row || item.count() < 1 || item.count() > static_cast<int>(kMostAtOnce)) return kBadRequest;
        clothes.push_back({item.item_id(), item.count()});
        auto [token, tokens] = amount(row, "breakItem", "break");
        // A cloth that breaks into 3 tokens, given 4 times, yields 12.
        gained.push_back({token, tokens * item.count()});
        // The roll is from 0 to 99, so a value of 30 succeeds for 0 to 29, thirty times in a
        // hundred. It is made once for each entry of the request.
        if (static_cast<int>(random(100)) < row.number("probility")) gained.push_back(amount(row, "rewardID", "count"));
    }
    if (!take(session.player, clothes)) return kTooExpensive;
    list(clothes, reply.mutable_del_items());
    giveAndList(session.player, gained, reply.mutable_add_items());
    return 0;
}

// The event and its type together form the key given to firstTime, so each pair is judged
// separately. The gift is the same 100 gold for all.
int reward(Session& session, const onlineproto::cs_get_reward& request, onlineproto::sc_get_reward& reply) {
    if (!firstTime(session.player, 1027, request.event_id(), request.type())) return kBadRequest;
    reply.set_event_id(request.event_id());
    reply.set_type(request.type());
    list({{PlayerState::kGold, 100}}, reply.mutable_reward_items());
    changeValue(session, PlayerState::kGold, 100);
    return 0;
}

int sellPrivilege(Session& session, const onlineproto::cs_vip_buy_privilege& request,
                  onlineproto::sc_vip_buy_privilege& reply) {
    constexpr int kPrice = 20;
    constexpr uint32_t kBuyStamina = 1, kBuyGold = 2, kBuyDuels = 3, kBuyDigs = 9, kDigsLeft = 70'000'032;
    if (session.player.diamonds < kPrice) return kTooExpensive;
    changeValue(session, PlayerState::kDiamonds, -kPrice);
    reply.set_id(request.id());
    reply.set_cost_type(PlayerState::kDiamonds);
    reply.set_cost_value(kPrice);
    reply.set_add_value(1);
    if (request.id() == kBuyStamina) changeValue(session, PlayerState::kStamina, 30);
    if (request.id() == kBuyGold) changeValue(session, PlayerState::kGold, 2000);
    if (request.id() == kBuyDuels) ++session.player.duelsLeft;
    if (request.id() == kBuyDigs) ++session.player.commonData[kDigsLeft];
    return 0;
}

int giveFreeItem(Session& session, const onlineproto::cs_get_free_item& request, onlineproto::sc_get_free_item& reply) {
    constexpr uint32_t kClothes = 1, kMaterials = 2;
    // Tested ahead of firstTime, so that an unknown index never reaches it.
    if (request.index() != kClothes && request.index() != kMaterials) return kBadRequest;
    if (!firstTime(session.player, 1208, request.index())) return kBadRequest;
    reply.set_index(request.index());
    giveAndList(session.player,
                request.index() == kClothes ? Amounts{{200'628, 1}} : Amounts{{300'002, 5}, {300'003, 5}},
                reply.mutable_item_list());
    return 0;
}

// Ties each request's number to its handler. A handler returns 0 with its reply filled, or an
// error code. 1027 and 1208 also appear in the firstTime calls of their handlers.
const Answers answers{{1005, sell},      {1006, drawCapsules}, {1009, changeClothes}, {1018, craft},
                      {1019, takeApart}, {1027, reward},       {1034, sellPrivilege}, {1208, giveFreeItem}};

}  // namespace
