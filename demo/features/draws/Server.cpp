// The capsule machines; prizes, prices and free draws stand in the content's table.
#include "Classes/net/cmd/Goods.h"
#include "demo/features/draws/Share.h"
#include "online.pb.h"

Amount drawOne(XmlRow machine) {
    uint32_t total = 0;
    for (XmlRow reward : machine) total += static_cast<uint32_t>(reward.number("rate"));
    auto drawn = static_cast<int>(roll(total));
    for (XmlRow reward : machine)
        if ((drawn -= reward.number("rate")) < 0) return {static_cast<uint32_t>(reward.number("ID")), 1};
    return {};
}

namespace {

// A machine's free draws, in its two values of the common data. They come back when its countdown is over.
class FreeDraws {
public:
    FreeDraws(Session& session, XmlRow machine)
        : session_(session), leftKey_(machine.number("FreetimeKey")), sinceKey_(machine.number("CountdownKey")) {
        constexpr uint32_t kHour = 3600;
        if (!leftKey_) return;
        auto& data = session.player.commonData;
        const bool over = data[sinceKey_] == 0 || serverTime() >= data[sinceKey_] + machine.number("Countdown") * kHour;
        if (over && data[leftKey_] == 0) data[leftKey_] = machine.number("Freetime");
    }
    bool takeOne() {
        auto& data = session_.player.commonData;
        if (!leftKey_ || data[leftKey_] == 0) return false;
        if (--data[leftKey_] == 0) data[sinceKey_] = serverTime();
        tell();
        return true;
    }
    void tell() const {
        if (leftKey_) session_.pushData({leftKey_, sinceKey_});
    }

private:
    Session& session_;
    uint32_t leftKey_, sinceKey_;
};

int drawCapsules(Session& session, const onlineproto::cs_get_gashon& request, onlineproto::sc_get_gashon& reply) {
    XmlTable table("table/gashapon.xml");
    XmlRow machine = findRow(table.root(), request.product_id());
    if (!machine) return kBadRequest;
    const bool diamonds = machine.number("PriceType") == 1;
    const int price = FreeDraws(session, machine).takeOne() ? 0 : machine.number("Price");
    if (!take(session.player, {{diamonds ? PlayerState::kDiamonds : PlayerState::kGold, price}})) return kTooExpensive;

    reply.set_cost_money(static_cast<uint32_t>(price));
    reply.set_money_type(diamonds);
    Amounts drawn;
    for (int i = 0; i < machine.number("Mode"); ++i) drawn.push_back(drawOne(machine));
    giveAndList(session.player, drawn, reply.mutable_add_items());
    return 0;
}

const Answers answers{{cmd::kDrawCapsule, drawCapsules}};

const AtLogin freeDraws{Session::Deed([](Session& session) {
    XmlTable table("table/gashapon.xml");
    for (XmlRow machine : table.root()) FreeDraws(session, machine).tell();
})};

}  // namespace
