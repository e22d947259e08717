// The shops; goods and prices stand in the content's table.
#include "Classes/net/cmd/Goods.h"
#include "demo/server/Trade.h"
#include "online.pb.h"

namespace {

constexpr uint32_t kMostAtOnce = 100'000;  // the exchange shop trades a whole stock
constexpr int kLocked = 10'031;

bool isUnlocked(PlayerState& player, XmlRow conditions) {
    enum { kCommonData = 1, kItem = 2, kAttribute = 3 };
    for (XmlRow condition : conditions) {
        const int type = condition.number("Type"), id = condition.number("ID"), needed = condition.number("Value");
        if (type == kCommonData && static_cast<int>(player.data(id)) < needed) return false;
        if ((type == kItem || type == kAttribute) && player.count(id) < needed) return false;
    }
    return true;
}

int sell(Session& session, const onlineproto::cs_buy_product& request, onlineproto::sc_buy_product& reply) {
    XmlTable shop("table/shop.xml");
    XmlRow product = findRow(shop.root(), request.product_id());
    if (!product || request.count() < 1 || request.count() > kMostAtOnce) return kBadRequest;
    if (!isUnlocked(session.player, product.child(2))) return kLocked;

    auto amounts = [&](XmlRow group) {
        Amounts all;
        for (XmlRow row : group) {
            auto [itemId, count] = amount(row);
            all.push_back({itemId, count * static_cast<int32_t>(request.count())});
        }
        return all;
    };
    const uint32_t counter = product.number("DailyKey"), bought = session.player.data(counter) + request.count();
    if (counter && static_cast<int>(bought) > product.number("DailyMax")) return kBadRequest;
    Amounts price = amounts(product.child(1));
    if (!take(session.player, price)) return kTooExpensive;
    if (counter) session.setData(counter, bought);
    list(price, reply.mutable_del_items());
    giveAndList(session.player, amounts(product.child(0)), reply.mutable_add_items());
    return 0;
}

const Answers answers{{cmd::kBuyProduct, sell}};

const EachDay limits{[](PlayerState& player) {
    const XmlTable shop("table/shop.xml");
    for (XmlRow product : shop.root())
        if (const int counter = product.number("DailyKey")) player.commonData[counter] = 0;
}};

}  // namespace
