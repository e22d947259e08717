#pragma once

// Bits count from 1, as the common data's tables do.
constexpr unsigned set_bit_true(unsigned value, int n) { return n >= 1 && n <= 32 ? value | 1u << (n - 1) : value; }
constexpr unsigned set_bit_false(unsigned value, int n) { return n >= 1 && n <= 32 ? value & ~(1u << (n - 1)) : value; }
constexpr bool has_bit(unsigned value, int n) { return n >= 1 && n <= 31 && (value >> (n - 1) & 1); }

// Other names of set_bit_true and set_bit_false, for the scripts.
constexpr unsigned _bit_and(unsigned value, int n) { return set_bit_true(value, n); }
constexpr unsigned _bit_or(unsigned value, int n) { return set_bit_false(value, n); }
