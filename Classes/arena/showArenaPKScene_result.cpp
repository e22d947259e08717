// What follows the winner of a duel: rank, stars and rewards.
#include <algorithm>

#include "Classes/arena/searchEmenyDat.h"
#include "Classes/arena/showArenaPKScene.h"
#include "Classes/core/MusicManager.h"
#include "Classes/core/tables/ItemKind.h"
#include "Classes/core/tables/XMLParser.h"
#include "Classes/ui/items/commonSettleLayer.h"
#include "engine/draw/DigitLabel.h"
#include "engine/scene/Action.h"

namespace {

constexpr Point kPanelPlace{320, 668};

Action* later(float seconds, Action* action) { return act::sequence({act::delay(seconds), action}); }

// The panel grows from nothing to full size in half a second, so what is to change on it waits at
// least 0.5 s. The tag lets the next step of the show remove it.
Ui popUp(const Ui& panel, int tag) { return panel.at(kPanelPlace).z(100).tag(tag).scale(0).run(act::scaleTo(0.5f, 1)); }

// x counts from the middle of the plate, so 0 is the centre and negative values lie to the left.
Point starPlace(const Ui& plate, int x) { return plate.middle() + Point(static_cast<float>(x), -50); }
Ui addStar(const Ui& plate, int x) {
    return plate.addSprite("ui/commonUI/commonUI_star1.png", starPlace(plate, x)).z(1);
}

// One after the other, while those that are there make room.
void growStars(const Ui& plate, std::vector<Ui> stars, int count, float delay) {
    // New stars come at 20 for each one already there, and those move 20 to the left, which keeps
    // the row centred with gaps of 40. From one star at 0 to three: −20 and 20, then −40, 0 and
    // 40. A round takes 0.5 s, the time of a move, so moves don't overlap. Nothing happens when
    // there are already enough.
    for (; std::ssize(stars) < count; delay += 0.5f) {
        for (const Ui& star : stars) star.run(later(delay, act::moveBy(0.5f, {-20, 0})));
        stars.push_back(addStar(plate, static_cast<int>(stars.size()) * 20)
                            .scale(0)
                            .run(later(delay, act::sequence({act::scaleTo(0.3f, 2), act::scaleTo(0.2f, 1.5f)}))));
    }
}

}  // namespace

// ---- The rank. The scripts ask for it; the show doesn't depend on them.

void showArenaPKScene::showComment() {
    constexpr float kPatienceSeconds = 5;
    // The answer can come before the show gets here; then there is nothing to wait for.
    if (earlyRank_) return showRank(earlyRank_->first, earlyRank_->second);
    awaitsRank_ = true;
    runAction(act::after(kPatienceSeconds, [this] {
        // Whoever clears the flag first, timer or answer, moves the show on. Without the exchange
        // an answer in time would be followed by a second nextStep, and a step would be skipped.
        if (std::exchange(awaitsRank_, false)) nextStep();
    }));
}

void showArenaPKScene::showCommentCallBack(int rank, int total) {
    if (std::exchange(awaitsRank_, false))
        showRank(rank, total);
    else
        earlyRank_ = {rank, total};  // nobody reads one that is late
}

void showArenaPKScene::showRank(int rank, int total) {
    constexpr int kFirstInPercent = 201;
    const int before = arena().getRecordRank();
    // A rank of 1 or less in place of a recorded one above 1 gets no panel here, and the show goes
    // on at once.
    if (rank < 2 && before > 1) return nextStep();
    // Has to stand before the return below: the show moves on after a second with or without a
    // panel.
    runAction(act::after(1, method(this, &showArenaPKScene::nextStep)));
    // A smaller number is the better rank. An equal or worse one isn't shown, nor is any from 1 up
    // when the record is 0 or 1.
    if (rank >= before) return;

    const Ui popup = popUp(Ui(this).addNode(), kRankTag);
    popup.addSprite("ui/arenaUI/arena_scoreBG.png").anchor(0, 0.5f);
    popup.addSprite("ui/arenaUI/arena_scoreBG.png").anchor(1, 0.5f).flip(true);
    popup.addLabel(text("showArenaPKScene_popupMyRankTitle"), 25, {0, 30}).color(ink::kTaupe).stroke(ink::kCream, 1);
    popup.addSprite("ui/plotUI/plotUI_scoreShineBG1.png", {0, 90}).scale(0.7f);
    popup.addSprite("ui/arenaUI/arena_pumpitUp.png", {0, 90});
    int64_t shown = rank;
    // From 201 on the panel shows a percentage, rounded down: rank 250 of 1000 gives 25. The
    // product is taken in 64 bits, as rank times 100 could overflow an int, and a total of 0 gives
    // 0 instead of a division by zero.
    if (rank >= kFirstInPercent) {
        popup.addSprite("ui/arenaUI/arena_firstHigh.png", {-60, -15});
        shown = total > 0 ? shown * 100 / total : 0;
    }
    popup.add(DigitLabel::create(std::to_string(shown), "picture/level_shuzi_a.pvr.ccz", 40, 50, '0'), {0, -15});
}

// ---- The level, from what it was to what it is

void showArenaPKScene::showComment2() {
    removeChildByTag(kRankTag);
    const int before = arena().getRecordScore();
    // The old level comes from the recorded score, so the record must not have taken over score_
    // yet; otherwise both would be equal and no change would be seen.
    const int oldLevel = arena().getBigLevel(before), newLevel = arena().getBigLevel(score_);
    const int oldStars = arena().getSmallLevel(before), newStars = arena().getSmallLevel(score_);

    const Ui emblem = popUp(Ui(this).addSprite(arena().getBigLevelImageName(before)), kLevelTag);
    const Ui plate = emblem.addSprite("ui/arenaUI/arena_designBG3.png", {emblem.middle().x, -20});
    const Ui name = plate.addSprite(arena().getBigLevelName(before), plate.middle() + Point(0, 10));
    std::vector<Ui> stars;
    // Centres the row: two stars stand at −20 and 20, three at −40, 0 and 40. growStars relies on
    // this spacing.
    for (int i = 0; i < oldStars; ++i) stars.push_back(addStar(plate, i * 40 + 20 - oldStars * 20).scale(1.5f));

    // Pairs compare the level first and the stars only when it is equal: level 3 without stars is
    // above level 2 with four. A fall is shown without the sound.
    if (std::pair(newLevel, newStars) > std::pair(oldLevel, oldStars))
        MusicManager::getInstance()->playEffect("player_arenaUp.mp3", MUSICTYPE_VOICE, false);
    if (newLevel == oldLevel) return growStars(plate, stars, newStars, 0.5f);

    // At another level, higher or lower, the old stars run together in the middle and are gone
    // after one second. The new ones start then, from an empty row.
    for (const Ui& star : stars)
        star.run(later(0.5f, act::sequence({act::moveTo(0.5f, starPlace(plate, 0)), act::removeSelf()})));
    growStars(plate, {}, newStars, 1);
    name.run(later(0.5f, act::sequence({act::fadeOut(0.5f), act::removeSelf()})));
    plate.addSprite(arena().getBigLevelName(score_), name.position()).opacity(0).run(later(1, act::fadeIn(0.5f)));
    // The name of the new picture is looked up now and kept in the call. It is put in at 1.5 s,
    // when the emblem has faded out, so the change itself isn't seen.
    auto refreshBigLevelImage = [emblem, picture = arena().getBigLevelImageName(score_)] { emblem.picture(picture); };
    emblem.run(later(1, act::sequence({act::fadeOut(0.5f), act::call(refreshBigLevelImage), act::fadeIn(0.5f)})));
}

void showArenaPKScene::showGiftInfo() {
    removeChildByTag(kLevelTag);
    // Both lists run in parallel, one count for each id. Gifts {7, 7} with 50 gold and no crystals
    // give the ids 7, 7, kGoldItem and the counts 1, 1, 50. They are copies, so giftIds_ stays as
    // it is.
    std::vector<int> ids = giftIds_, counts(ids.size(), 1);
    for (auto [id, count] : {std::pair<int, int>(kGoldItem, gold_), std::pair(kArenaToken, crystals_)}) {
        if (count < 1) continue;
        ids.push_back(id);
        counts.push_back(count);
    }
    if (!ids.empty()) commonSettleLayer::show(ids, counts);
}

void showArenaPKScene::runNextScene() {
    step_ = kLeaving;  // a second tap finds nothing to do
    arena().enterAreanRoom();
}
