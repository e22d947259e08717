#pragma once

#include <vector>

#include "Classes/ui/Ui.h"

// The score of each round as a bar beside its style. All grow together in a second; the highest fills its bar.
class LabelScoreShow : public Node {
public:
    static LabelScoreShow* create(const std::vector<int>& scores, const std::vector<int>& labels) {
        return make<LabelScoreShow>(scores, labels);
    }
    LabelScoreShow(const std::vector<int>& scores, const std::vector<int>& labels);

private:
    void grow();

    struct Row {
        int score;
        Ui value, bar;
    };
    std::vector<Row> rows_;
    int highest_ = 0, tick_ = 0;
};
