#include "Classes/room/camera/PanRules.h"

#include <algorithm>

PanRange PanRange::of(const Rect& bounds, const Rect& window, float scale, Point anchor) {
    const Point shift = anchor * (1 - scale);
    return {Point(window.right(), window.top()) - Point(bounds.right(), bounds.top()) * scale - shift,
            bounds.origin * scale + window.origin - shift};
}

bool PanRange::contains(Point position) const {
    return position.x >= lowest.x && position.y >= lowest.y && position.x <= highest.x && position.y <= highest.y;
}

Point PanRange::clamp(Point position) const {
    auto within = [](float value, float low, float high) { return value > high ? high : std::max(value, low); };
    return {within(position.x, lowest.x, highest.x), within(position.y, lowest.y, highest.y)};
}

Point SwipeTrack::getSpeed() const {
    constexpr float kPause = 0.25f, kTurn = 0.1f;
    constexpr std::size_t kAlwaysStraight = 4;
    auto back = [this](std::size_t steps) { return samples_[(count_ - 1 - steps) % samples_.size()]; };

    Point sum;
    float counted = 0;
    for (std::size_t i = 1; i < std::min(count_, samples_.size()); ++i) {
        const Sample newer = back(i - 1), older = back(i);
        const float seconds = newer.time - older.time;
        if (seconds > kPause) break;
        if (i >= kAlwaysStraight && newer.point.normalized().distance(older.point.normalized()) / 2 > kTurn) break;
        sum += (newer.point - older.point) * seconds;
        ++counted;
    }
    return counted > 0 ? sum / counted : Point();
}

Point limitGlide(Point way) {
    constexpr float kLongest = 100;
    if (way.length() <= kLongest) return way;
    way.x *= kLongest / way.length();
    way.y *= kLongest / way.length();
    return way;
}
