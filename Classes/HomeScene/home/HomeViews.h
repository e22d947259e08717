#pragma once

#include <string>
#include <vector>

#include "Classes/HomeScene/home/HomeRules.h"
#include "Classes/ui/Ui.h"

// What several of the home's popups show alike.
namespace home {

// Into the slots 1 to 3 of the panel, as far as they go. The currencies' names are the texts SCREEN_gold and
// SCREEN_diamond.
void showPrice(const Ui& panel, const Price& price, const std::string& screen, bool stroked);

// A framed question with its two buttons, around the parent's origin. Answers the frame.
Ui addQuestion(const Ui& parent, const std::string& question, float textX, const Ui::Tap& cancel,
               const Ui::Tap& accept);

}  // namespace home
