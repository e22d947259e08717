#include "Classes/avatar/headIconLayer.h"
#include "Classes/avatar/headIconLayer2.h"
#include "engine/script/Binder.h"

BIND(avatar) {
    module.type<headIconLayer>("headIconLayer", base<heroShowLayer>)
        .function<[](float scale, float radius, int sex, const std::vector<int>& clothes) {
            return headIconLayer::create(scale, radius, sex, clothes);
        }>("create")
        .function<[](float scale, float radius, int sex, const std::vector<int>& clothes,
                     const std::vector<int>& flags) {
            return headIconLayer::create(scale, radius, sex, clothes, flags);
        }>("create")
        .function<&headIconLayer::createLua>("createLua");
    module.type<headIconLayer2>("headIconLayer2", base<Node>)
        .function<&headIconLayer2::create>("create")
        .method<&headIconLayer2::setClothLua>("setClothLua");
}
