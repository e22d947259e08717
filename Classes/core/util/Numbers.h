#pragma once

#include <algorithm>
#include <cstdint>
#include <limits>

// How much of `whole` the part is; 0 when there is no whole.
constexpr float ratio(double part, double whole) { return whole == 0 ? 0 : static_cast<float>(part / whole); }

// An amount, count or position that the server names, cut to what an int can hold and negate. Not for ids.
constexpr int fromServer(int64_t value) {
    constexpr int64_t kLargest = std::numeric_limits<int>::max();
    return static_cast<int>(std::clamp(value, -kLargest, kLargest));
}

// Stops at the largest int instead of overflowing.
constexpr int saturatedSum(int64_t a, int64_t b) { return fromServer(a + b); }
