#pragma once

#include <string>
#include <vector>

// Where an item comes from.
struct ItemSources {
    struct Mission {
        int gate, number, kind;  // kind: 1 main, 2 branch
        bool operator==(const Mission&) const = default;
    };
    // From the item table's "Access" and "Unlock".
    static ItemSources read(const std::string& access, const std::string& unlock);
    int rows() const { return static_cast<int>(kinds.size() + missions.size()); }
    const Mission* missionOf(int row) const;  // missions come after the kinds

    std::vector<int> kinds;
    int parameter = -1;  // of achievements and activities
    std::vector<Mission> missions;
};
