#include "Classes/ui/widgets/CEffectMenu.h"

#include "Classes/ui/nodes/CCommonNodeFunction.h"
#include "engine/anim/Armature.h"

CEffectMenu* CEffectMenu::create(const std::vector<MenuItem*>& items) {
    auto* menu = make<CEffectMenu>();
    for (auto* item : items)
        if (item) menu->addChild(item);
    return menu;
}

CEffectMenu* CEffectMenu::createWithItems(MenuItem* first, std::vector<MenuItem*> others) {
    others.insert(others.begin(), first);
    return create(others);
}

void CEffectMenu::setCLikAnimationFromFile(const std::string& file, const std::string& armature, Point offset) {
    ArmatureStore::get().add("animation/dianjiguangxiao/" + file);
    effect_ = Armature::create(armature);
    effectOffset_ = offset;
    if (!effect_) return;
    effect_->setAnchor(0.5f, 0.5f);
    effect_->setVisible(false);
}

bool CEffectMenu::ccTouchBegan(Touch* touch) {
    bool claimed = CMenuWithLock::ccTouchBegan(touch);
    if (!selectedItem_ || !effect_) return claimed;
    selectedItem_->addChild(effect_);
    CCommonNodeFunction::centerNodeToParent(effect_, effectOffset_);
    effect_->setVisible(true);
    effect_->play(effect_->getName());
    return claimed;
}
