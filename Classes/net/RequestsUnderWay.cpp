#include "Classes/net/RequestsUnderWay.h"

#include <google/protobuf/io/coded_stream.h>
#include <google/protobuf/wire_format_lite.h>

#include <algorithm>

#include "Classes/net/NC_Notification.h"
#include "Classes/net/cmd/Chat.h"
#include "Classes/net/cmd/Friends.h"
#include "Classes/net/cmd/Session.h"
#include "engine/base/Platform.h"

constexpr int kAboutThePlace = 10'000;   // with all above it
constexpr int64_t kDoubleTap = 200'000;  // microseconds

// As they travel: in the order of their numbers.
static std::string firstFields(const std::string& body, int count) {
    using google::protobuf::internal::WireFormatLite;
    google::protobuf::io::CodedInputStream fields(reinterpret_cast<const uint8_t*>(body.data()),
                                                  static_cast<int>(body.size()));
    int end = 0;
    for (uint32_t tag; (tag = fields.ReadTag()) && WireFormatLite::GetTagFieldNumber(tag) <= count;) {
        if (!WireFormatLite::SkipField(&fields, tag)) break;
        end = fields.CurrentPosition();
    }
    return body.substr(0, static_cast<std::size_t>(end));
}

static int64_t age(const RequestsUnderWay::Request& request) {
    return platform().monotonicMicroseconds() - request.sentAt;
}

bool RequestsUnderWay::hasAny() const {
    return std::ranges::any_of(requests_, [](const Request& one) { return !one.answered; });
}

bool RequestsUnderWay::has(int cmd, int after) const {
    return std::ranges::any_of(requests_,
                               [=](const Request& one) { return one.cmd == cmd && one.seq > after && !one.answered; });
}

bool RequestsUnderWay::has(int cmd, const std::string& body) const {
    const auto [stake, telling] = NC_Notification::getRule(cmd);
    if (stake < Stake::Once) return false;
    return std::ranges::any_of(requests_, [&, stake = stake, telling = telling](const Request& one) {
        const bool isAnotherWay = stake == Stake::WayIn && NC_Notification::getRule(one.cmd).stake == stake;
        if ((one.cmd != cmd && !isAnotherWay) || (one.answered && age(one) >= kDoubleTap)) return false;
        return telling || !one.answered ? firstFields(one.body, telling) == firstFields(body, telling)
                                        : one.body == body;
    });
}

void RequestsUnderWay::sent(int cmd, int seq, const std::string& body, const std::string& packet) {
    if (NC_Notification::getRule(cmd).stake == Stake::Nothing) {
        constexpr std::size_t kMostQuestions = 50;  // some are never answered
        if (cmd > cmd::kEnterServer && cmd < kAboutThePlace) questions_[seq] = {packet};
        if (questions_.size() > kMostQuestions) questions_.erase(questions_.begin());
        return;
    }
    std::erase_if(requests_, [](const Request& one) { return one.answered && age(one) >= kDoubleTap; });
    requests_.push_back({cmd, seq, body, platform().monotonicMicroseconds()});
}

RequestsUnderWay::Request RequestsUnderWay::answered(int cmd, int seq) {
    questions_.erase(seq);
    if (seq == 0 && (cmd == cmd::kChat || cmd == cmd::kAnswerFriend)) return {};  // what others do is pushed so, too
    auto found = std::ranges::find_if(
        requests_, [=](const Request& one) { return one.cmd == cmd && !one.answered && (seq == 0 || one.seq == seq); });
    if (found == requests_.end()) return {};
    found->answered = true;
    return *found;
}

std::vector<RequestsUnderWay::Request> RequestsUnderWay::connectionLost(const std::set<int>& unsent) {
    std::vector<Request> lost;
    std::erase_if(requests_, [&](const Request& one) {
        if (one.answered || unsent.contains(one.seq)) return one.answered;
        lost_.insert(NC_Notification::getRule(one.cmd).stake);
        lost.push_back(one);
        return true;
    });
    return lost;
}

std::vector<std::string> RequestsUnderWay::questionsLost(const std::set<int>& unsent) {
    constexpr int kMostLosses = 3;  // it may be what ends the line
    std::vector<std::string> packets;
    for (auto& [seq, question] : questions_)
        if (!unsent.contains(seq) && ++question.losses <= kMostLosses) packets.push_back(question.packet);
    return packets;
}

void RequestsUnderWay::connected() {
    for (Request& one : requests_) one.sentAt = platform().monotonicMicroseconds();
}

std::vector<RequestsUnderWay::Request> RequestsUnderWay::olderThan(float seconds) const {
    std::vector<Request> old;
    std::ranges::copy_if(requests_, std::back_inserter(old),
                         [=](const Request& one) { return !one.answered && age(one) > seconds * 1'000'000; });
    return old;
}
