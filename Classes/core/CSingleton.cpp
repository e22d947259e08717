#include "Classes/core/CSingleton.h"

#include <vector>

namespace {

std::vector<void (*)()>& endings() {
    static auto* all = new std::vector<void (*)()>;  // singletons are still asked for while statics end
    return *all;
}

}  // namespace

void endWithSingletons(void (*end)()) {
    std::erase(endings(), end);
    endings().push_back(end);
}

// One that ends may bring another back.
void destroyAllSingletons() {
    while (!endings().empty()) {
        auto end = endings().back();
        endings().pop_back();
        end();
    }
}
