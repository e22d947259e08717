#include "Classes/arena/ArenaWidgets.h"

#include "Classes/arena/searchEmenyDat.h"
#include "Classes/avatar/figure/heroShowLayer.h"
#include "Classes/core/player/Privileges.h"
#include "Classes/shop/vip/CBuyProxy.h"
#include "engine/anim/Armature.h"
#include "engine/scene/Action.h"

namespace arena_ui {

void lightStars(const Ui& group, int count) {
    for (int star = 1; star <= searchEmenyDat::kStars; ++star) group[{star, 1}].show(star <= count);
}

void showAttempts(const Ui& group, int strokeLook) {
    enum { kBuy = 1, kLeft, kADay };
    group[kBuy].onTap([] { offerAttempts(); });
    group[kLeft].number(arena().getPvp_times()).stroke(strokeLook);
    group[kADay].number(arena().getPve_times_total()).stroke(strokeLook);
}

void offerAttempts() { CBuyProxy::getInstancePtr()->openPanel(VIP_RESTRICTION_BUYARENA); }

Armature* addEffect(const Ui& parent, const std::string& name, const std::string& movement, Point at, int z) {
    Armature* effect = parent ? Armature::create(name) : nullptr;
    if (!effect || !effect->hasMovement(movement)) return nullptr;
    parent.add(effect, at).z(z);
    effect->play(movement);
    return effect;
}

heroShowLayer* addFigure(const Ui& parent, int sex, const std::vector<int>& clothes, float x) {
    auto* figure = heroShowLayer::create(sex >= 1 ? 1 : 0);
    figure->setHeroShowLayerTouchFlag(false);
    figure->setHeroUpdateState(false);
    figure->setSuitModel(false);
    figure->setClothState(clothes, true);
    if (Node* body = figure->getSn()) body->setPositionX(x);
    parent.add(figure).z(-1);
    return figure;
}

}  // namespace arena_ui
