#pragma once

#include <vector>

#include "Classes/ui/Ui.h"

class virtualSuitCellNode;

// A column of a VirtualSuitDisplayLayer: a dressed figure, a name, and the panel of its pieces that unfolds beside it.
// The subclass says what is worn, then calls this init(), and adds the panel.
class virtualSuitCell : public Node {
public:
    static constexpr Size kFolded{320, 1000}, kUnfolded{500, 1000};
    static constexpr float kFigureWidth = 230;  // the panel begins here

    bool init() override;

    int showSex() const;  // that of the first cloth that doesn't suit both; without one a girl's
    virtual void refreshLayerShow();
    virtual void refreshSuitCellNodeShow();
    virtual void setSelect(bool on);
    virtual void setSuitCellNodeScale(Size size);  // unfolds the panel as far as a column of that size has room
    virtual float getSuitCellNodeScale() const;

protected:
    explicit virtualSuitCell(std::vector<int> clothIds) : clothIds(std::move(clothIds)) {}
    void addCellNode(virtualSuitCellNode* panel);  // folded

    std::vector<int> clothIds;
    Ui cellNode, nameLabel;

private:
    Ui selectFrame, figureSex1, figureOther;
};
