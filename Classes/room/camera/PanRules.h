#pragma once

#include <array>

#include "engine/base/Geometry.h"

// The positions at which a scaled node still fills the window.
struct PanRange {
    // `anchor` is the point of the node about which it is scaled.
    static PanRange of(const Rect& bounds, const Rect& window, float scale, Point anchor);

    // Too small for the window; that widens the bounds for good, so a node that just fills it doesn't count.
    bool isInverted() const {
        constexpr float kRounding = 0.5f;
        return lowest.x > highest.x + kRounding || lowest.y > highest.y + kRounding;
    }
    bool contains(Point position) const;
    Point clamp(Point position) const;

    Point lowest, highest;
};

// The latest places of a dragging finger.
class SwipeTrack {
public:
    void restart() { *this = {}; }
    void advance(float seconds) { time_ += seconds; }
    void record(Point point) { samples_[count_++ % samples_.size()] = {time_, point}; }
    bool isLongEnough() const { return count_ >= 4; }
    Point getSpeed() const;  // the mean of way × time, back to the last pause or turn

private:
    struct Sample {
        float time = 0;
        Point point;
    };
    std::array<Sample, 12> samples_;
    std::size_t count_ = 0;
    float time_ = 0;
};

// Shortens a way of more than 100: first x, then y with the new x.
Point limitGlide(Point way);
