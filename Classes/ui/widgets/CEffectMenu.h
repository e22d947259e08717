#pragma once

#include "Classes/ui/nodes/CMenuWithLock.h"

class Armature;

// A menu that plays a small effect on the item that is touched.
class CEffectMenu : public CMenuWithLock {
public:
    static CEffectMenu* create(const std::vector<MenuItem*>& items = {});
    static CEffectMenu* createWithArray(const std::vector<MenuItem*>& items) { return create(items); }
    static CEffectMenu* createWithItems(MenuItem* first, std::vector<MenuItem*> others);

    // From "animation/dianjiguangxiao/"; the offset counts from the item's middle.
    void setCLikAnimationFromFile(const std::string& file, const std::string& armature, Point offset);

    bool ccTouchBegan(Touch* touch) override;

private:
    Ref<Armature> effect_;
    Point effectOffset_;
};
