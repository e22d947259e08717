#pragma once

#include <initializer_list>
#include <map>

#include "demo/server/Answers.h"

// What a real server tells of its own accord, mostly because another player has done something. Here it happens on
// demand: by the step "push COMMAND" of a tour, or `server.act(Samples::all().at(command))`. A sample changes the
// player as the push says.
//
//   const Samples samples{{cmd::kGoldAdded, payInterest}, {cmd::kHomeExpanded, hostExpands}};
class Samples {
public:
    using ByCommand = std::map<int, Session::Deed>;

    Samples(std::initializer_list<ByCommand::value_type> rows);  // a command that is taken ends the program
    static const ByCommand& all();
};
