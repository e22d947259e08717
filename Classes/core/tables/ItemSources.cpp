#include "Classes/core/tables/ItemSources.h"

#include "Classes/core/util/Text.h"

ItemSources ItemSources::read(const std::string& access, const std::string& unlock) {
    ItemSources sources;
    for (const auto& entry : split(access, ",")) {
        const auto numbers = splitToVec(entry, "/");
        if (numbers[0] >= 1 && numbers[0] != kNoSource) sources.kinds.push_back(numbers[0]);
        if (numbers.size() > 1) sources.parameter = numbers[1];
    }
    const auto numbers = splitToVec(unlock, ",");
    for (std::size_t i = 0; i + 2 < numbers.size(); i += 3)
        sources.missions.push_back({numbers[i], numbers[i + 1], numbers[i + 2]});
    return sources;
}

const ItemSources::Mission* ItemSources::missionOf(int row) const {
    return row >= std::ssize(kinds) && row < rows() ? &missions[row - kinds.size()] : nullptr;
}
