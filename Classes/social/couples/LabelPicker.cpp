#include "Classes/social/couples/LabelPicker.h"

#include "Classes/ui/tipS.h"

namespace {
constexpr Tags kFrame{2100, 1};
constexpr int kLabels = 15;
}  // namespace

std::string labelPicture(int labelId, bool chosen) {
    return format(chosen ? "ui/cpUI/cpUI_tagWork%d.png" : "ui/cpUI/cpUI_tagUnWork%d.png", labelId);
}

bool LabelPicker::build(const std::string& layout, const std::vector<int>& chosen) {
    root_ = showLayout(layout);
    if (!root_) return false;
    closeOutside(root_[kFrame], Outside::Begins);
    chosen_ = chosen;
    for (int id = 1; id <= kLabels; ++id) {
        root_[kGrid][id].onTap([=, this] { onSign(id); });
        showLabel(id);
    }
    return true;
}

void LabelPicker::showLabel(int labelId) {
    root_[kGrid][labelId].picture(labelPicture(labelId, std::ranges::count(chosen_, labelId)));
}

void LabelPicker::onSign(int labelId) {
    if (!std::erase(chosen_, labelId)) {
        if (std::ssize(chosen_) >= kMostChosen)
            tipS::create("标签不能超过三个");
        else
            chosen_.push_back(labelId);
    }
    showLabel(labelId);
}
