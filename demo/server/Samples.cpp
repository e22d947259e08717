#include "demo/server/Samples.h"

#include "engine/base/Format.h"

static Samples::ByCommand& samples() {
    static Samples::ByCommand samples;
    return samples;
}

Samples::Samples(std::initializer_list<ByCommand::value_type> rows) {
    for (const auto& row : rows)
        if (!samples().insert(row).second) registeredTwice(format("the sample of push %d", row.first));
}

const Samples::ByCommand& Samples::all() { return samples(); }
