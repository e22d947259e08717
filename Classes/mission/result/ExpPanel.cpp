#include "Classes/mission/result/ExpPanel.h"

#include <algorithm>

#include "Classes/core/tables/LevelTable.h"
#include "Classes/core/util/Numbers.h"
#include "Classes/ui/Ui.h"
#include "engine/draw/DigitLabel.h"
#include "engine/scene/Action.h"
#include "engine/ui/ProgressTimer.h"

namespace {

constexpr float kSlide = 0.5f, kFill = 0.5f;
constexpr const char* kMissing = "距离下级还差%d";

void fillBar(const std::vector<ExpSegment>& segments, const Ui& bar, const Ui& missing, const Ui& level) {
    constexpr int kTextsASegment = 25;
    act::List filling{act::delay(kSlide)}, telling{act::delay(kSlide)};
    for (const ExpSegment& segment : segments) {
        filling.push_back(act::progressFromTo(kFill, segment.from, segment.to));
        if (segment.levelsUp) filling.push_back(act::call([=] { bar.percent(0), level.number(segment.level + 1); }));
        for (int step = 1; step <= kTextsASegment; ++step) {
            const double percent =
                segment.from + (segment.to - segment.from) * static_cast<double>(step) / kTextsASegment;
            const auto left = static_cast<int>((100 - percent) / 100 * segment.span + 0.5);
            telling.push_back(act::delay(kFill / kTextsASegment));
            telling.push_back(act::call([=] { missing.text(kMissing, left); }));
        }
    }
    bar.run(act::sequence(filling));
    missing.run(act::sequence(telling));
}

}  // namespace

std::vector<ExpSegment> expSegments(const std::vector<int>& spans, int before, int after) {
    std::vector<ExpSegment> segments;
    int base = 0, level = 1;
    for (int span : spans) {
        const int end = base + span;
        auto percent = [&](int exp) {
            return 100.f * static_cast<float>(std::clamp(exp - base, 0, span)) / static_cast<float>(span);
        };
        if (span > 0 && before < end && after >= base)
            segments.push_back(
                {level, span, percent(before), percent(after), after >= end && level < std::ssize(spans)});
        base = end;
        ++level;
    }
    return segments;
}

void showEXP(const Ui& parent, int totalExp, int expGained, int goldGained) {
    const LevelTable& levels = *LevelTable::getInstance();
    const int before = std::max(saturatedSum(totalExp, -int64_t{expGained}), 0);
    const Point shown(320, screenOffset() + 70), hidden = shown - Point(0, 150);
    Ui panel = parent.addFrame("ui/commonUI/commonUI_txtBG3.png", {580, 80}, hidden).insets(35, 35, 0, 0);
    panel.run(act::moveTo(kSlide, shown));
    auto addText = [&](const std::string& text, float x) { return panel.addLabel(text, 25, {x, 55}).stroke(5); };

    Ui level = panel.addSprite("ui/commonUI/commonUI_circleFrame2.png", {30, 40})
                   .add(DigitLabel::create("", "picture/level_shuzi_a.pvr.ccz", 40, 50, '0'), {45, 40})
                   .number(levels.levelOf(before));
    panel.addSprite("ui/commonUI/commonUI_lvl..png", {30, 60});
    panel.addSprite("ui/plotUI/plotUI_exp.png", {120, 55});
    addText(format("%d", expGained), 180);
    panel.addSprite("ui/commonUI/commonUI_gold.png", {240, 55});
    addText(format("%d", goldGained), 290);
    Ui missing = addText("当前已满级", 470).color(kWhite);
    Ui groove = panel.addSprite("ui/plotUI/plotUI_grooveBG.png", {320, 20}).z(1).tag(1);
    panel.addSprite("ui/plotUI/plotUI_grooveFrame.png", {320, 20}).z(3);
    Ui bar = groove.addProgress("ui/plotUI/plotUI_groove.png", {222, 13}).tag(1).percent(100);

    std::vector<int> spans;
    for (const auto& each : levels.all()) spans.push_back(each.exp);
    const auto segments = expSegments(spans, before, totalExp);
    if (segments.empty()) {
        panel.run(act::sequence({act::delay(1.5f), act::moveTo(kSlide, hidden), act::removeSelf()}));
        return;
    }
    missing.text(kMissing, segments.front().span - levels.expInLevel(before));
    bar.percent(segments.front().from);
    fillBar(segments, bar, missing, level);
}
