#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/draw/Texture.h"

// Reads what nearly every picture is, 8 bits of RGBA, neither interlaced nor large, in less than half the time of the
// library for all PNGs: it is unpacked at once.
class UsualPng {
public:
    explicit UsualPng(std::span<const uint8_t> file);
    ~UsualPng();
    UsualPng(const UsualPng&) = delete;
    UsualPng& operator=(const UsualPng&) = delete;

    int width = 0, height = 0;          // 0: of another kind, or damaged
    bool read(int rows, Image& strip);  // the next ones

private:
    std::vector<uint8_t> lines_;  // an empty one, then each with its filter before it
    uint8_t* next_ = nullptr;
};
