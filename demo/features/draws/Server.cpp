// The capsule machines; prizes and prices stand in the content's table.
#include "demo/server/Trade.h"
#include "online.pb.h"

namespace {

Amount drawOne(XmlRow rewards) {
    uint32_t total = 0;
    for (XmlRow reward : rewards) total += static_cast<uint32_t>(reward.number("rate"));
    auto drawn = static_cast<int>(roll(total));
    for (XmlRow reward : rewards)
        if ((drawn -= reward.number("rate")) < 0) return {static_cast<uint32_t>(reward.number("ID")), 1};
    return {};
}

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
    for (int i = 0; i < machine.number("Mode"); ++i) drawn.push_back(drawOne(machine));
    giveAndList(session.player, drawn, reply.mutable_add_items());
    return 0;
}

const Answers answers{{1006, drawCapsules}};

}  // namespace
