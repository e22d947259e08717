// The skills of a round: first the cards of those that announce themselves, then the effects of all.
#include <algorithm>

#include "Classes/arena/ArenaWidgets.h"
#include "Classes/arena/SkillCards.h"
#include "Classes/arena/showArenaPKScene.h"
#include "engine/anim/Armature.h"
#include "engine/scene/Action.h"

using namespace arena_ui;

namespace {

// A skill's state. Once its card has been shown, the first two become the last two.
enum { kCardThenGuard = 1, kCardOnly, kGuarded, kUnguarded };
// The numbers matter: a state moves from the card pair to the effect pair by adding 2, so both
// pairs must keep the same order.
bool showsCard(int state) { return state == kCardThenGuard || state == kCardOnly; }

// One movement of an effect, placed from the feet of the one who uses the skill.
struct Link {
    const char* armature;
    const char* movement;
    Point at;
    bool mirrored = false;
};
using Chain = std::vector<Link>;

// An empty chain means there is nothing to play, and playChain then reports the end at once. That
// holds for other effect names, unknown kinds and states that still show a card.
Chain chainOf(const SkillRow& skill, int state, bool ofEnemy) {
    constexpr const char *kSpell = "sishuxing", *kGuard = "shouhuguangxiao";
    constexpr Point kOverhead{0, 500}, kOwnGuard{20, 550};
    // Places count from the user's feet, so the guard on the other side lies to the left for the
    // enemy and to the right for the player.
    const Point otherGuard(ofEnemy ? -340 : 380, 550);
    if (skill.effectName != kSpell || (state != kGuarded && state != kUnguarded)) return {};
    switch (skill.kind) {
        case 1: return {{kSpell, "sishuxing1_2", kOverhead}, {"zengyibuff", "zengyibuff", {}}};
        case 2:
        case 3: {
            const Link attack{kSpell, skill.kind == 2 ? "sishuxing3_1" : "sishuxing4_1", kOverhead, ofEnemy};
            // Unguarded, the attack stands alone. Guarded, movements 1 and 3 of the guard follow
            // it; movement 2 belongs to kind 4.
            if (state == kUnguarded) return {attack};
            return {attack, {kGuard, "shouhuguangxiao1", otherGuard}, {kGuard, "shouhuguangxiao3", otherGuard}};
        }
        case 4:
            return {{kSpell, "sishuxing2_2", kOverhead},
                    {kGuard, "shouhuguangxiao1", kOwnGuard},
                    {kGuard, "shouhuguangxiao2", kOwnGuard},
                    {kGuard, "shouhuguangxiao3", kOwnGuard}};
        default: return {};
    }
}

// Each link takes the place of the one before; the last stays. One that the content lacks ends the chain.
void playChain(const Ui& anchor, Chain chain, const Method<>& done) {
    Armature* effect =
        chain.empty() ? nullptr : addEffect(anchor, chain[0].armature, chain[0].movement, chain[0].at, 1);
    // Also reached when an armature can't be made, so that a missing effect doesn't hold up the
    // round.
    if (!effect) return done();
    effect->setScaleX(chain[0].mirrored ? -1 : 1);
    chain.erase(chain.begin());
    // The callback outlives this call and therefore holds copies of the anchor, the rest of the
    // chain and done.
    effect->setMovementCallback([=](Armature* ended, MovementEvent event) {
        if (event == MovementEvent::Start) return;
        playChain(anchor, chain, done);
        // Comes last because the callback belongs to the armature being removed. The last effect
        // stays and can report again, so done may be called more than once.
        if (!chain.empty()) ended->removeFromParent();
    });
}

}  // namespace

// Runs twice in a round with cards: first to show them, then from shaderAnimationFinishCallBack
// for the effects. Clearing first lets effects that began beside the cards start afresh.
void showArenaPKScene::showSkill() {
    for (Side& side : sides_) {
        side.pose(nullptr);
        side.effects.clear();
    }
    // Without skills on either side no effect would ever report its end, so a timer starts the
    // battle.
    if (own().rounds[step_].skillIds.empty() && enemy().rounds[step_].skillIds.empty()) {
        runAction(act::after(2, method(this, &showArenaPKScene::startBattle)));
        return;
    }
    for (Side& side : sides_) showSkillsOf(side);
}

void showArenaPKScene::showSkillsOf(Side& side) {
    // skillIds, skillStates and shown belong together by index. The callback below keeps a
    // reference to this round, so the rounds must stay where they are while effects play.
    roundOne& round = side.rounds[step_];
    for (std::size_t i = 0; i < round.skillIds.size(); ++i) {
        const int id = round.skillIds[i], state = round.skillStates[i];
        const SkillRow skill = findSkill(skillTable_, id);
        logLine("%s_use_skill(id=%d,state=%d,name=%s,type=%d,image=%s,eff_name=%s)",
                side.index == 0 ? "player" : "enemy", id, state, skill.name, skill.kind, skill.image, skill.effectName);
        // Its entry in shown stays 0, which holds back the battle until the second pass has played
        // its effect.
        if (showsCard(state)) {
            showCard(side, id);
            continue;
        }
        if (state == kGuarded || state == kUnguarded) side.pose("daijikaixin");
        // A skill that occurs twice plays once: for the ids 5, 8, 5 the third gets an empty chain
        // and counts as shown immediately.
        const bool repeated = std::count(round.skillIds.begin(), round.skillIds.begin() + i, id) > 0;
        playChain(side.effects, repeated ? Chain() : chainOf(skill, state, side.index == 1), [&round, i, this] {
            // The exchange lets each skill count once, however often its last effect reports;
            // otherwise the battle would be started again.
            if (!std::exchange(round.shown[i], 1)) scoreWhenAllShown();
        });
    }
}

void showArenaPKScene::scoreWhenAllShown() {
    // Both sides must be through. Since each entry turns to 1 just once, only the last skill gets
    // past this check.
    for (const Side& side : sides_)
        if (std::ranges::count(side.rounds[step_].shown, 0) > 0) return;
    logLine("round %d has shown its skills", step_ + 1);
    runAction(act::after(0.2f, method(this, &showArenaPKScene::startBattle)));
}

void showArenaPKScene::showCard(const Side& side, int skillId) {
    const float mirror = side.mirror();
    const Point middle(320, screenOffset() + 568);
    cards_.show();
    // Several cards share the backdrop; it starts with the first one.
    if (!backdrop_.isVisible()) backdrop_.show().play("jjchouguangxiao");
    Ui(addEffect(cards_, "jjczhongguangxiao", "jjczhongguangxiao", middle, -1)).scale(mirror, 1);
    // With a mirror of 1 the portrait slides from −300 to 100, waits and leaves again; with −1 it
    // goes from 940 to 540 and back. That takes 0.2 + 1 + 0.2 = 1.4 s.
    addSkillPortrait(cards_, skillId, {320 - 620 * mirror, screenOffset() - 100})
        .scale(mirror, 1)
        .run(act::sequence(
            {act::moveBy(0.2f, {400 * mirror, 0}), act::delay(1), act::moveBy(0.2f, {-400 * mirror, 0})}));

    Armature* name =
        addEffect(cards_, "jjcqianguangxiao", mirror > 0 ? "jjcqianguangxiao" : "jjcqianguangxiaofan", middle, 1);
    // Without this effect nothing would report the end of the card, so a timer with the portrait's
    // 1.4 s does it.
    if (!name) {
        runAction(act::after(1.4f, method(this, &showArenaPKScene::shaderAnimationFinishCallBack)));
        return;
    }
    name->setScaleX(mirror);
    // The number is padded to four digits: skill 7 wears zi0007.png.
    if (Bone* letters = name->getBone("jjcqianguangxiao2")) letters->wear(Skin::create(format("zi%04d.png", skillId)));
    name->setMovementCallback([this](Armature*, MovementEvent event) {
        if (event != MovementEvent::Start) shaderAnimationFinishCallBack();
    });
}

// The first name to end ends all cards.
void showArenaPKScene::shaderAnimationFinishCallBack() {
    // The names and timers of other cards may still report. They stop here, or showSkill would
    // start the effects over.
    if (!cards_.isVisible()) return;
    cards_.hide().clear();
    backdrop_.hide();
    // 1 becomes 3 and 2 becomes 4, on both sides; other states stay. No card is left to show, so
    // the showSkill below goes on to the effects.
    for (Side& side : sides_)
        for (int& state : side.rounds[step_].skillStates)
            if (showsCard(state)) state += kGuarded - kCardThenGuard;
    showSkill();
}
