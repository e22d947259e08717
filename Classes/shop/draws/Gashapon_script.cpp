#include "Classes/shop/draws/ButtleGum.h"
#include "Classes/shop/draws/Gashapon.h"
#include "engine/script/Binder.h"

BIND(shop) {
    module.constant("BubbleType_Node", BubbleType_Node)
        .constant("BubbleType_Cloth", BubbleType_Cloth)
        .constant("BubbleType_Furn", BubbleType_Furn)
        .constant("BubbleType_NPC", BubbleType_NPC)
        .constant("BubbleCost_None", BubbleCost_None)
        .constant("BubbleCost_gold", BubbleCost_gold)
        .constant("BubbleCost_Diamond", BubbleCost_Diamond)
        .constant("BubbleCost_Max", BubbleCost_Max);

    module.type<Gashapon>("Gashapon", base<Object>)
        .function<&Gashapon::getInstance>("getInstance")
        .method<&Gashapon::addButtleGumLayer>("addButtleGumLayer")
        .method<&Gashapon::getButtleGumLayer>("getButtleGumLayer");

    module.type<ButtleGum>("ButtleGum", base<Layer>).method<&ButtleGum::setLayerType>("setLayerType");
}
