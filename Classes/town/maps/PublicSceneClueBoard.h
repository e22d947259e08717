#pragma once

#include "Classes/town/maps/PublicMapManager.h"
#include "Classes/ui/List.h"
#include "Classes/ui/Popup.h"

// Today's clue of every map, and a box for each that has been dug up. Opening it records the newly dug ones.
class PublicSceneClueBoard : public Popup<PublicSceneClueBoard> {
public:
    static constexpr Place kPlace{.tag = 506, .z = 100, .priority = -897, .view = "PublicClue"};

    bool init() override;
    void BtnGetBigBox();
    void showTableAnimation();
    void copyCellSprite(int index, const strMapClueDataInfo& line);  // onto the board itself, if that row is in sight

private:
    void refresh();
    void openBoxes(int count);
    void initCellSprite(Ui row, const strMapClueDataInfo& line);

    Ui root_, avatar_;
    List<strMapClueDataInfo> clues_;
};
