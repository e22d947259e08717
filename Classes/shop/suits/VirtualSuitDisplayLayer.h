#pragma once

#include <vector>

#include "Classes/ui/List.h"
#include "Classes/ui/Popup.h"

class virtualSuitCell;

// A strip of dressed figures on the layout "npcGiftBoard". A tap on a figure unfolds its column and shows its pieces;
// at most one is unfolded. A screen derives from Popup<T, VirtualSuitDisplayLayer>, calls this init(), fills the header
// of board() and names its columns: see showListSuitLayer.
class VirtualSuitDisplayLayer : public ModalPopup {
public:
    static constexpr int kNone = -1;

    bool init() override;
    void onExit() override;
    virtual void BtnBack() { close(); }
    virtual void selectSuitByIndex(int index);  // unfolds that column, or folds it again; kNone folds all
    int getSelectedIndex() const { return selectedIndex; }

protected:
    explicit VirtualSuitDisplayLayer(const Place& place) : ModalPopup(place) {}

    const Ui& board() const { return board_; }
    void showColumns(
        const std::vector<int>& ids);  // one for each, all folded; the ids mean what createCell() makes of them
    virtual virtualSuitCell* createCell(int id) = 0;  // whenever its column comes into sight

    // For a screen that would rather unfold gradually: it names the columns, and schedules cellSizeChanging().
    struct Resize {
        int index = kNone;
        float width = 0;
    };
    Resize growing, shrinking;
    void cellSizeChanging(float);  // one step; unschedules itself when both have arrived
    void stopAction();

private:
    struct Column {
        int id, index;
    };
    Size sizeOf(const Column& column) const;
    void fillColumn(Ui room, const Column& column);

    int selectedIndex = kNone;
    Ui board_;
    List<Column> columns_;
};
