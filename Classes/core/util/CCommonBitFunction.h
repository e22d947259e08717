#pragma once

#include <cstdint>

class CCommonBitFunction {
public:
    // `length` bits of a value, from bit `bit` on; bits count from 1. −1 when they are more than 32.
    static int getVaule(int value, int bit, int length) {
        if (length > 32) return -1;
        int shift = static_cast<uint8_t>(bit - 1);
        int64_t mask = length > 0 ? (int64_t{1} << length) - 1 : 0;
        return (value >> (shift > 31 ? 31 : shift)) & static_cast<int>(mask > INT32_MAX ? INT32_MAX : mask);
    }
};
