#pragma once

#include "Classes/ui/List.h"
#include "Classes/ui/Popup.h"

// The colours that a cloth can be dyed in. A choice fires "SELECT_COLOR_CALL_BACK" with the colour's item id as text.
class SelectColorLayer : public Popup<SelectColorLayer> {
public:
    static constexpr Place kPlace{.tag = 1240, .z = 200, .priority = -640, .view = "SelectColor"};

    static SelectColorLayer* createSelectColorLayer(int clothId, int colorId);  // or fills the open one anew
    static SelectColorLayer* getSelectColorLayer() { return find(); }
    static void destorySelectColorLayer() { closeIfOpen(); }

    bool init() override;
    void setClothId(int clothId, int colorId);  // closes it for a cloth without colours

private:
    void selectColor(int colorId);

    Ui root_;
    List<int> colors_;
    bool compact_ = true;  // one row high
};
