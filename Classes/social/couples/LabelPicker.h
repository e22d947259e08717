#pragma once

#include "Classes/ui/Popup.h"

std::string labelPicture(int labelId, bool chosen);

// A popup in which up to three of the fifteen labels are chosen.
class LabelPicker : public ModalPopup {
public:
    static constexpr int kMostChosen = 3;

protected:
    static constexpr Tags kGrid{2101}, kGo{2101, 100};

    using ModalPopup::ModalPopup;
    bool build(const std::string& layout, const std::vector<int>& chosen);

    Ui root_;
    std::vector<int> chosen_;

private:
    void onSign(int labelId);
    void showLabel(int labelId);
};
