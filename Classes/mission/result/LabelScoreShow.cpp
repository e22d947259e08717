#include "Classes/mission/result/LabelScoreShow.h"

#include <algorithm>

#include "Classes/ui/CommonUtils.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/ProgressTimer.h"

namespace {

enum { kIconHolder = 1, kBarHolder = 2, kValue = 1000, kReference = 1001 };
constexpr std::size_t kRows = 5;
constexpr int kTicks = 10;

}  // namespace

LabelScoreShow::LabelScoreShow(const std::vector<int>& scores, const std::vector<int>& labels) {
    Ui root = Ui(this).addLayout("LabelScore");
    const std::size_t shown = std::min({scores.size(), labels.size(), kRows});
    for (std::size_t i = 0; i < kRows; ++i) {
        Ui row = root[i + 1].show(i < shown);
        if (!row.isVisible()) continue;
        row[kIconHolder]
            .add(CommonUtils::createSingleLabel(static_cast<int>(i), labels[i]))
            .z(1)
            .tag(1)
            .anchor(0.5f, 0.5f);
        Ui holder = row[kBarHolder];
        Ui bar = Ui(CommonUtils::createProgressTimer(holder, "ui/plotUI/plotUI_groove.png", 0)).z(-1);
        if (Node* reference = holder[kReference]) bar.scale(reference->getScaleX(), reference->getScaleY());
        rows_.push_back({scores[i], holder[kValue].z(100), bar});
        highest_ = std::max(highest_, scores[i]);
    }
    schedule(method(this, &LabelScoreShow::grow), 0.1f);
}

void LabelScoreShow::grow() {
    if (++tick_ == kTicks) unschedule(method(this, &LabelScoreShow::grow));
    for (const Row& row : rows_) {
        row.value.number(static_cast<int64_t>(row.score) * tick_ / kTicks);
        if (highest_ > 0) row.bar.percent(static_cast<float>(100.0 * row.score / highest_ * tick_ / kTicks));
    }
}
