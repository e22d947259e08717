#pragma once

#include "Classes/ui/Ui.h"

class _strPlayerInfo;

// Draws the round portraits of a screen's rows, with a hidden figure of each sex.
class Portraits {
public:
    static constexpr int kTag = 101;

    Portraits() = default;
    explicit Portraits(Node* screen);  // holds the figures
    Ui add(const Ui& parent, const _strPlayerInfo& profile, float radius, Point corner) const;
    Ui add(const Ui& parent, int userId, int sex, const std::vector<int>& clothes, float radius, Point corner) const;
    static void addLevel(const Ui& portrait, int level);

private:
    Ui figures_[2];  // by sex
};
