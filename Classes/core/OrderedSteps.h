#pragma once

#include <functional>
#include <map>
#include <utility>
#include <vector>

#include "engine/base/Format.h"

// What many features do at one moment. Those with a place in `Place` go first, in its order.
template <class Place>
class OrderedSteps {
public:
    void add(std::function<void()> step) { others_.push_back(std::move(step)); }
    void add(Place place, std::function<void()> step) {
        if (!placed_.emplace(place, std::move(step)).second) registeredTwice(format("step %d", place));
    }
    bool has(Place place) const { return placed_.contains(place); }
    void run() const {
        for (const auto& [place, step] : placed_) step();
        for (const auto& step : others_) step();
    }

private:
    std::map<Place, std::function<void()>> placed_;
    std::vector<std::function<void()>> others_;
};
