#include "demo/server/Answers.h"

#include <atomic>

#include "engine/base/Format.h"
#include "engine/base/Platform.h"

namespace {

template <class Row>
std::vector<Row>& all() {
    static std::vector<Row> rows;
    return rows;
}

}  // namespace

static std::atomic<int> ahead = 0;

uint32_t serverTime() { return static_cast<uint32_t>(platform().seconds() + ahead); }
std::tm serverDate() {
    const std::time_t now = serverTime();
    std::tm date{};
    localtime_r(&now, &date);
    return date;
}
void setServerAhead(int seconds) { ahead = seconds; }

Answers::Answers(std::initializer_list<Row> rows) {
    for (const Row& row : rows) {
        for (const Row& known : all<Row>())
            if (known.cmd == row.cmd && (!known.type || !row.type || known.type == row.type))
                registeredTwice(format("the answer to command %d", row.cmd));
        all<Row>().push_back(row);
    }
}

std::optional<Answers::Answer> Answers::answer(Session& session, int cmd, const std::string& request) {
    for (const Row& row : all<Row>()) {
        if (row.cmd != cmd || (row.type && row.type != row.typeOf(request))) continue;
        Answer reply = row.answer(session, request);
        for (const auto& waiting : all<Afterwards::Row>())
            if (waiting.cmd == cmd && reply.ret == 0) waiting.notice(session, request);
        return reply;
    }
    return std::nullopt;
}

Afterwards::Afterwards(std::initializer_list<Row> rows) {
    for (const Row& row : rows) all<Row>().push_back(row);
}

AtLogin::AtLogin(Addition addition) { all<Addition>().push_back(std::move(addition)); }

AtLogin::AtLogin(Session::Deed pushes)
    : AtLogin([pushes](Session& session, onlineproto::sc_enter_srv&) { session.after(0, pushes); }) {}

void AtLogin::run(Session& session, onlineproto::sc_enter_srv& reply) {
    for (const Addition& addition : all<Addition>()) addition(session, reply);
}
