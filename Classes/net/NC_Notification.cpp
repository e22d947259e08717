#include "Classes/net/NC_Notification.h"

#include <algorithm>
#include <string>
#include <unordered_map>

#include "Classes/net/BaseRequestMsg.h"
#include "engine/base/Format.h"

static std::unordered_map<int, NC_Notification::Row>& rows() {
    static std::unordered_map<int, NC_Notification::Row> rows;
    return rows;
}

NC_Notification::Commands::Commands(std::initializer_list<Row> added) {
    for (const Row& row : added)
        if (!rows().emplace(row.cmd, row).second) registeredTwice(format("command %d", row.cmd));
}

std::vector<int> NC_Notification::getCommands() {
    std::vector<int> commands;
    for (const auto& [cmd, row] : rows()) commands.push_back(cmd);
    std::ranges::sort(commands);
    return commands;
}

bool NC_Notification::isKnown(int cmd) { return rows().contains(cmd); }

NC_Notification::Rule NC_Notification::getRule(int cmd) {
    auto found = rows().find(cmd);
    return found == rows().end() ? Rule() : found->second.rule;
}

bool NC_Notification::Send::operator()(const google::protobuf::MessageLite& request, unsigned checksum) const {
    return BaseRequestMsg(cmd_, request, checksum).sendMessage();
}

void NC_Notification::reportArguments(int cmd) {
    logError("request %d is not sent: an argument is of another type than its builder takes", cmd);
}

bool NC_Notification::notify(std::string_view direction, int cmd, Arguments arguments) {
    auto found = rows().find(cmd);
    if (found == rows().end()) return false;
    const Row& row = found->second;
    if (direction == "CS") return row.builder && row.builder(cmd, arguments);
    if (direction == "SC" && row.handler) {
        if (const auto* body = argument<std::string_view>(arguments, 0))
            row.handler(*body);
        else
            logError("reply %d is dropped: its body is no string_view", cmd);
    }
    return false;
}
