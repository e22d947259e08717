// What glitters about the figure's clothes.
#include <algorithm>
#include <set>

#include "Classes/avatar/figure/ClothesEffect.h"
#include "Classes/avatar/figure/heroShowLayer.h"
#include "Classes/core/player/clothesItemDetail.h"
#include "engine/anim/Armature.h"
#include "engine/base/Format.h"
#include "engine/scene/Action.h"

constexpr float kEffectDelay = 0.1f;  // after the cloth
constexpr float kFollowInterval = 0.1f;
constexpr int kEffData = 777;  // tag, in the effect's armature
constexpr std::string_view kStart = "_start";

// How an effect follows a bone.
struct heroShowLayer::effData : Node {
    explicit effData(const ClothesEffect& effect)
        : bone(effect.bone), offset(effect.position), rotation(effect.rotation), follow(effect.follow) {}
    std::string bone;
    Point offset;
    float rotation;
    int follow;
};

// In the movement's own way, at once.
static void play(Armature* armature, const std::string& movement) { armature->play(movement, 0); }

void heroShowLayer::setClothesEff(Array* clothes, int itemId, bool show) {
    if (itemId == 0) {
        for (const auto& layer : {m_frontEffLayer, m_backEffLayer})
            if (layer) layer->removeAllChildren();
        removeAllAnimationData();
    } else if (!show) {
        removeEffects(itemId);
    } else {
        Ref<Array> worn = clothes ? clothes : heroClothArray.get();
        auto display = [this, worn, itemId] { showEff(worn, itemId); };
        runAction(act::after(kEffectDelay, display));
    }
}

void heroShowLayer::removeEffects(int itemId) {
    for (const auto& layer : {m_frontEffLayer, m_backEffLayer})
        while (Node* effect = layer ? layer->getChildByTag(itemId) : nullptr) effect->removeFromParent();
    removeTargetAnimationData(itemId);
}

// Those of the item begin; those of other clothes are only shown if they aren't there yet.
void heroShowLayer::showEff(const Array* clothes, int itemId) {
    if (!sn || !clothes) return;
    std::set<int> worn;
    for (auto& cloth : clothes->all<clothesItemDetail>())
        if (cloth->isInUse) worn.insert(cloth->itemID);
    if (itemId != 0) removeEffects(itemId);
    std::erase_if(worn,
                  [this](int id) { return m_frontEffLayer->getChildByTag(id) || m_backEffLayer->getChildByTag(id); });

    for (const auto& effect : readClothesEffects()) {
        if (!worn.contains(effect.cloth)) continue;
        auto& files = m_animationData[effect.cloth];
        if (std::ranges::count(files, effect.file) == 0) {
            files.push_back(effect.file);
            logLine("%s", effect.file);
        }
        ArmatureStore::get().add(effect.file);
        Armature* armature = Armature::create(effect.armature);
        if (!armature) continue;
        armature->setScale(effect.scaleX, effect.scaleY);
        armature->setPosition(effect.position);
        armature->setRotation(effect.rotation);
        (effect.front ? m_frontEffLayer : m_backEffLayer)->addChild(armature, 0, effect.cloth);

        std::string start = effect.armature + std::string(kStart);
        bool begins = (itemId == 0 || itemId == effect.cloth) && armature->hasMovement(start);
        if (begins) armature->setMovementCallback(method(this, &heroShowLayer::effStartAnimationFinishCallback));
        play(armature, begins ? start : effect.armature);

        if (!sn->findBone(effect.bone)) continue;
        armature->addChild(make<effData>(effect), 0, kEffData);
        armature->runAction(act::repeatForever(
            act::sequence({act::call(method(this, &heroShowLayer::effUpdate)), act::delay(kFollowInterval)})));
    }
}

void heroShowLayer::effStartAnimationFinishCallback(Armature* armature, MovementEvent event,
                                                    const std::string& movement) {
    if (event == MovementEvent::Start || movement.find(kStart) == std::string::npos) return;
    std::string main = movement.substr(0, movement.size() - kStart.size());
    if (armature->hasMovement(main)) play(armature, main);
}

void heroShowLayer::effUpdate(Node* armature) {
    auto* data = child<effData>(armature, kEffData);
    auto bone = data && sn ? sn->findBone(data->bone) : std::nullopt;
    if (!bone) return;
    armature->setPosition(Point(bone->x, bone->y) + data->offset);
    armature->setRotation(data->rotation + static_cast<float>(data->follow) * bone->rotation);
}
