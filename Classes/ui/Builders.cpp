#include "Classes/ui/Builders.h"

#include "Classes/core/scripts/NativeInputManager.h"
#include "Classes/ui/widgets/CEffectMenu.h"
#include "engine/anim/Armature.h"
#include "engine/scene/Action.h"
#include "engine/scene/Layer.h"

static std::string fileOf(const std::string& name) { return format("animation/%s/%s.ExportJson", name, name); }

Ui addEffectMenu(const Ui& parent, Point at) {
    auto* menu = CEffectMenu::create();
    menu->setCLikAnimationFromFile("dianjiguangxiao.ExportJson", "dianjiguangxiao", {-1, 4});
    return parent.add(menu, at);
}

Ui addLockable(const Ui& menu, const std::string& picture, Point at, const Method<Node*>& tapped) {
    return menu.add(CMenuSpriteWithLock::create(picture, tapped), at);
}

Ui addAnimation(const Ui& parent, const std::string& name, Point at, const Movement& movement) {
    ArmatureStore::get().add(fileOf(name));
    auto* armature = Armature::create(name);
    if (armature) armature->play(movement.name.empty() ? name : movement.name, -1, -1, movement.loops ? 1 : -1);
    return parent.add(armature, at);
}

void unloadAnimation(const std::string& name) { ArmatureStore::get().remove(fileOf(name)); }

void bob(const Ui& arrow, float way, float seconds) {
    arrow.run(act::repeatForever(act::sequence({act::moveBy(seconds, {way, 0}), act::moveBy(seconds, {-way, 0})})));
}

void reportTouchesToScripts(const Ui& layer) { NativeInputManager::setTouchLayer(layer.as<Layer>(), "popWindow"); }
