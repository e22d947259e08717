#include "Classes/net/NC_Notification.h"

#include <string>
#include <unordered_map>

#include "engine/base/Format.h"

static std::unordered_map<int, NC_Notification::Row>& rows() {
    static std::unordered_map<int, NC_Notification::Row> rows;
    return rows;
}

NC_Notification::Commands::Commands(std::initializer_list<Row> added) {
    for (const Row& row : added) rows().emplace(row.cmd, row);
}

void NC_Notification::notify(std::string_view direction, int cmd, Arguments arguments) {
    auto found = rows().find(cmd);
    if (found == rows().end()) return;
    const Row& row = found->second;
    if (direction == "CS" && row.builder) row.builder(arguments);
    if (direction == "SC" && row.handler) row.handler(argument<std::string_view>(arguments, 0));
}

void NC_Notification::reportMismatch(std::size_t index) {
    logLine("argument %d of a request is of another type than its builder takes", index + 1);
}
