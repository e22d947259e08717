#include "Classes/core/player/PlayerFields.h"
#include "Classes/social/couples/CoupleCard.h"

BIND(social) {
    auto player = module.type<MyTools>("MyTools", base<Object>);
    bindField<coupleCard, &CoupleCard::wish>(player, "hopeDec");
    bindField<coupleCard, &CoupleCard::wishPause>(player, "hopeSetCd");
    bindField<coupleCard, &CoupleCard::labels>(player, "hopeidList");
    bindField<coupleCard, &CoupleCard::soughtLabels>(player, "hopeidSearchList");
    bindField<coupleCard, &CoupleCard::searchMode>(player, "cpSearchTag");
    player.method<[](MyTools&) { coupleCard().labels.clear(); }>("cleanHopeidList")
        .method<[](MyTools&, int label) { coupleCard().labels.push_back(label); }>("addHopeidList")
        .method<[](const MyTools&) { return asObjects(coupleCard().labels); }>("getHopeidList")
        .method<[](MyTools&) { coupleCard().soughtLabels.clear(); }>("cleanHopeidSearchList")
        .method<[](MyTools&, int label) { coupleCard().soughtLabels.push_back(label); }>("addHopeidSearchList")
        .method<[](const MyTools&) { return asObjects(coupleCard().soughtLabels); }>("getHopeidSearchList");
}
