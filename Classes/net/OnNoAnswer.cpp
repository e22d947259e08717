#include "Classes/net/OnNoAnswer.h"

#include <map>

namespace {

auto& waiting() {
    static std::multimap<int, std::function<void(OnNoAnswer::Why)>> byCommand;
    return byCommand;
}

}  // namespace

OnNoAnswer::OnNoAnswer(int cmd, std::function<void(Why)> giveUp) { waiting().emplace(cmd, std::move(giveUp)); }

void OnNoAnswer::refused(int cmd) {
    for (auto [each, end] = waiting().equal_range(cmd); each != end; ++each) each->second(Why::Refused);
}

void OnNoAnswer::connectionLost() {
    for (const auto& [cmd, giveUp] : waiting()) giveUp(Why::ConnectionLost);
}
