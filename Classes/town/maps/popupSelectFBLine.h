#pragma once

#include <vector>

#include "Classes/ui/List.h"
#include "Classes/ui/Popup.h"

// Chooses one of a map's copies, which are called lines.
class popupSelectFBLine : public Popup<popupSelectFBLine> {
public:
    static constexpr Place kPlace{.tag = 504, .z = 100, .dim = 0, .priority = -856};

    bool init() override;
    void refreshTable(const std::vector<int>& copies, const std::vector<int>& players);
    void cancel(Object* = nullptr) { close(); }

private:
    struct Line {
        int id, players;
    };
    void fillRow(Ui row, const Line& line);

    List<Line> lines_;
};
