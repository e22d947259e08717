#pragma once

#include "engine/base/Format.h"

// The body of what isn't built yet: says so in the log. Stands only in files called pending.cpp.
#define PENDING() logLine("%s: not built yet", __PRETTY_FUNCTION__)
