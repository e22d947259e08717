// The shops; goods and prices stand in the content's table.
#include "demo/server/Trade.h"
#include "online.pb.h"

namespace {

constexpr uint32_t kMostAtOnce = 100'000;  // the exchange shop trades a whole stock

int sell(Session& session, const onlineproto::cs_buy_product& request, onlineproto::sc_buy_product& reply) {
    XmlTable shop("table/shop.xml");
    XmlRow product = findRow(shop.root(), request.product_id());
    if (!product || request.count() < 1 || request.count() > kMostAtOnce) return kBadRequest;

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

const Answers answers{{1005, sell}};

}  // namespace
