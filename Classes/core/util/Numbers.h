#pragma once

// How much of `whole` the part is; 0 when there is no whole.
constexpr float ratio(double part, double whole) { return whole == 0 ? 0 : static_cast<float>(part / whole); }
