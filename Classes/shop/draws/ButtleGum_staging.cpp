// The figures beside the machine, and the reveal of the prizes.
#include "Classes/avatar/figure/heroShowLayer.h"
#include "Classes/core/MusicManager.h"
#include "Classes/core/tables/ItemKind.h"
#include "Classes/core/tables/suitsXML.h"
#include "Classes/shop/draws/ButtleGum.h"
#include "Classes/ui/CommonUtils.h"
#include "Classes/ui/items/commonSettleLayer.h"
#include "engine/anim/Armature.h"
#include "engine/scene/Action.h"

namespace {

constexpr Tags kAlone{3, 7, 1}, kPair[]{{3, 7, 2}, {3, 7, 3}};  // where figures stand in "bubbleGum"
constexpr int kRevealTag = 1111, kVeilTag = 1112;
constexpr const char* kReveal = "huayuqian";  // armature and movement

void playSpineAnimation(const Ui& figure, const std::string& name) {
    SkeletonAnimation* skeleton = figure ? figure.as<heroShowLayer>()->getSn() : nullptr;
    if (skeleton && !name.empty() && skeleton->setAnimation(0, name, false)) skeleton->addAnimation(0, "daiji1", true);
}

bool canPay(const _strGashapon& machine) {
    return (machine.priceType == BubbleCost_gold && CommonUtils::isCostEnough(kGoldItem, machine.price)) ||
           (machine.priceType == BubbleCost_Diamond && CommonUtils::isCostEnough(kDiamondItem, machine.price));
}

}  // namespace

// The machine whose figures stand for all of its family and currency.
int ButtleGum::getGenIdx() const {
    if (bubbleType == BubbleType_Furn && bubbleCost == BubbleCost_gold) return 21;
    if (bubbleType == BubbleType_Cloth && bubbleCost == BubbleCost_gold) return 1;
    if (bubbleType == BubbleType_Cloth && bubbleCost == BubbleCost_Diamond) return 3;
    return 0;
}

void ButtleGum::showSpine(int machineId) {
    const _strButtleSpine* staging = Gashapon::getInstance()->getButtleSpineByGenID(machineId);
    if (!staging) return;
    for (Ui& figure : figures_) std::exchange(figure, {}).remove();

    const std::vector<int>& suits = staging->suitIds;
    for (std::size_t i = 0; i < suits.size() && i < figures_.size(); ++i) {
        auto* figure = heroShowLayer::create(suitsXML::getInstance()->getsuitsSexById(suits[i]));
        figure->setHeroShowLayerTouchFlag(false);
        figures_[i] = rootNode[suits.size() == 1 ? kAlone : kPair[i]].add(figure);
        figures_[i].scale(0.8f).moveBy(0, screenOffset() / 2);
        figure->setClothState(suitsXML::getInstance()->getsuitsClothVecById(suits[i]), true);
        playSpineAnimation(figures_[i], staging->animation(staging->kShown, i));
    }
    if (const std::string line = staging->sound(staging->kShown); !suits.empty() && !line.empty())
        MusicManager::getInstance()->playMusic(line, MUSICTYPE_DUBBING, false);
}

// Before the reply, so by what is shown.
void ButtleGum::playSpineAction(int machineId) {
    const _strButtleSpine* staging = Gashapon::getInstance()->getButtleSpineByGenID(machineId);
    const _strGashapon* machine = Gashapon::getInstance()->getGashaponByID(machineId);
    if (!staging || !machine) return;
    const bool free = machineId == currentId && freeDraws_ > 0;
    const auto moment = free || canPay(*machine) ? staging->kDrawn : staging->kTooDear;
    const bool speaks = moment == staging->kTooDear || machine->mode == _strGashapon::kTenDraws;
    if (const std::string line = staging->sound(moment); speaks && !line.empty())
        MusicManager::getInstance()->playEffect(line, MUSICTYPE_DUBBING, false);
    for (std::size_t i = 0; i < figures_.size(); ++i) playSpineAnimation(figures_[i], staging->animation(moment, i));
}

void ButtleGum::showAction(const std::vector<int>& itemIds, const std::vector<int>& counts) {
    pendingIds.insert(pendingIds.end(), itemIds.begin(), itemIds.end());
    pendingCounts.insert(pendingCounts.end(), counts.begin(), counts.end());
    if (std::exchange(revealing_, true)) return;

    Armature* reveal = nullptr;
    if (!commonSettleLayer::getCommonSettleLayer()) {
        ArmatureStore::get().add("animation/huayuqian/huayuqian.ExportJson");
        reveal = Armature::create(kReveal);
    }
    if (!reveal || !reveal->hasMovement(kReveal)) return ShowItems();

    for (int tag : {kVeilTag, kRevealTag}) ui().ifThere(tag).remove();  // what is left of the last one
    ui().addColor({kBlack, 75}).z(998).tag(kVeilTag);
    ui().add(reveal, screenMiddle() - Point(60, 0)).anchor(0.5f, 0.5f).z(999).tag(kRevealTag);
    reveal->setFrameCallback([this](Bone*, const std::string& event) {
        if (event == "huayuqian1") ShowItems();
    });
    reveal->setMovementCallback([this](Armature* ended, MovementEvent event) {
        if (event == MovementEvent::Start) return;
        ShowItems();  // should the animation lack its event
        ended->removeFromParent();
    });
    reveal->play(kReveal);
}

void ButtleGum::ShowItems() {
    if (!std::exchange(revealing_, false)) return;
    commonSettleLayer::show(std::exchange(pendingIds, {}), std::exchange(pendingCounts, {}));
    ui().ifThere(kVeilTag).run(act::sequence({act::fadeTo(0.2f, 0), act::removeSelf()}));
}
