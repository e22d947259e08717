#include "Classes/social/friends/Portraits.h"

#include "Classes/avatar/figure/heroShowLayer.h"
#include "Classes/avatar/headIconLayer2.h"
#include "Classes/social/profiles/ProfileParts.h"
#include "Classes/social/profiles/playerInfoDat.h"

Portraits::Portraits(Node* screen) {
    for (int sex : {0, 1}) figures_[sex] = Ui(screen).add(heroShowLayer::create(sex)).hide();
}

Ui Portraits::add(const Ui& parent, const _strPlayerInfo& profile, float radius, Point corner) const {
    return add(parent, profile.userId, profile.sex, wornClothes(profile), radius, corner);
}

Ui Portraits::add(const Ui& parent, int userId, int sex, const std::vector<int>& clothes, float radius,
                  Point corner) const {
    constexpr float kScale = 0.6f;
    const int girl = sex == 1;
    auto* icon = headIconLayer2::create(figures_[girl].as<heroShowLayer>(), kScale, radius, girl);
    if (!icon) return {};
    icon->setCloth(clothes, userId);
    return parent.add(icon, corner).z(3).tag(kTag);
}

void Portraits::addLevel(const Ui& portrait, int level) {
    Ui badge = portrait.addSprite("ui/commonUI/commonUI_lvlBG.png", {80, 70});
    badge.addLabel("", 18, badge.middle()).number(level).stroke(3);
}
