#include "Classes/social/friends/Portraits.h"

#include <algorithm>

#include "Classes/avatar/figure/heroShowLayer.h"
#include "Classes/avatar/headIconLayer2.h"
#include "Classes/social/profiles/playerInfoDat.h"

Portraits::Portraits(Node* screen) {
    for (int sex : {0, 1}) figures_[sex] = Ui(screen).add(heroShowLayer::create(sex)).hide();
}

Ui Portraits::add(const Ui& parent, const _strPlayerInfo& profile, float radius, Point corner) const {
    constexpr int kWorn = 1;
    constexpr float kScale = 0.6f;
    std::vector<int> worn;
    for (std::size_t i = 0; i < std::min(profile.clothIdVec.size(), profile.clothStateVec.size()); ++i)
        if (profile.clothStateVec[i] == kWorn) worn.push_back(profile.clothIdVec[i]);

    const int sex = profile.sex == 1;
    auto* icon = headIconLayer2::create(figures_[sex].as<heroShowLayer>(), kScale, radius, sex);
    icon->setCloth(std::move(worn), profile.userId);
    return parent.add(icon, corner).z(3).tag(kTag);
}

void Portraits::addLevel(const Ui& portrait, int level) {
    Ui badge = portrait.addSprite("ui/commonUI/commonUI_lvlBG.png", {80, 70});
    badge.addLabel("", 18, badge.middle()).number(level).stroke(3);
}
