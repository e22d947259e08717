#include "Classes/core/util/Random.h"

#include "engine/base/Platform.h"

int get_random_num(int low, int high) {
    return high > low ? low + static_cast<int>(platform().random() % (int64_t{high} - low)) : low;
}

int get_random_num(int n) { return n > 0 ? static_cast<int>(platform().random() % n) / 2 : 0; }
