// The player's counters, flags and marks.
#include "demo/server/Answers.h"
#include "online.pb.h"

static int tell(Session& session, const onlineproto::cs_get_common_data& request,
                onlineproto::sc_get_common_data& reply) {
    reply.set_extra_data(request.extra_data());
    for (uint32_t key : request.data_keys()) {
        auto* value = reply.add_common_datas();
        value->set_data_key(key);
        value->set_data_value(session.player.commonData[key]);
    }
    return 0;
}

static const Answers answers{{1007, tell}};
