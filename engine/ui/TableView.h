#pragma once

#include <map>
#include <vector>

#include "engine/ui/ScrollView.h"

class TableView;

class TableViewCell : public Node {
public:
    static TableViewCell* create() { return make<TableViewCell>(); }
    int getIdx() const { return index_; }

private:
    friend class TableView;
    int index_ = -1;
};

// Tells a table its rows. Asked anew at every reload.
class TableSource {
public:
    virtual ~TableSource() = default;
    virtual int numberOfCellsInTableView(TableView* table) = 0;
    // A freed cell may be taken back with table->dequeueCell(); it still has its old children.
    virtual TableViewCell* tableCellAtIndex(TableView* table, int index) = 0;
    virtual Size cellSizeForTable(TableView* /*table*/) { return {}; }
    // 0 × 0: the common size.
    virtual Size tableCellSizeForIndex(TableView* /*table*/, int /*index*/) { return {}; }
};

class TableDelegate : public ScrollViewDelegate {
public:
    // The point is in the cell's space. The handler may reload, rebuild or remove the table.
    virtual void tableCellTouched(TableView* /*table*/, TableViewCell* /*cell*/, Point /*point*/) {}
    virtual void tableCellHighlight(TableView* /*table*/, TableViewCell* /*cell*/) {}
    virtual void tableCellUnhighlight(TableView* /*table*/, TableViewCell* /*cell*/) {}
    virtual void tableCellWillRecycle(TableView* /*table*/, TableViewCell* /*cell*/) {}
};

// A long list that builds only the cells in sight. The tree is table → container → cell. It loads itself when it comes
// on stage, if nobody has done so before.
class TableView : public ScrollView {
public:
    enum class FillOrder { TopDown, BottomUp };

    static TableView* create(TableSource* source, Size viewSize) { return make<TableView>(source, viewSize); }
    TableView(TableSource* source, Size viewSize);

    void setDataSource(TableSource* source) { source_ = source; }
    void setTableDelegate(TableDelegate* delegate);
    void setVerticalFillOrder(FillOrder order);

    void reloadData();  // builds the cells in sight at once and returns to the first one
    // The same, but a cell stays where it is in the view, by its index before and now.
    void reloadInPlace(int before = 0, int now = 0);
    TableViewCell* cellAtIndex(int index) const;                          // null when it isn't built
    int getCellCount() const { return static_cast<int>(sizes_.size()); }  // at the last reload
    TableViewCell* dequeueCell();                                         // null when none is free
    // Brings a cell to the start of the view, as far as the list reaches. The last flag means nothing.
    void scrollViewByIndex(int index, Size cellSize, bool animated = false, bool flag = false);
    // A picture behind the chosen cell: the one tapped last, or set here. −1: none.
    void setSelectionMark(Node* mark);
    void selectCell(int index);

    void onEnter() override;

protected:
    void offsetChanged() override;
    void pressed(Touch* touch) override;
    void released() override;
    void tapped(Touch* touch) override;

private:
    bool isHorizontal() const { return getDirection() == Direction::Horizontal; }
    Point startOf(int index) const;
    Rect cellRect(int index) const;
    void load(bool inPlace, int before, int now);
    void build(int index);
    void recycle(int index);
    void placeMark();

    Weak<TableSource> source_;
    Weak<TableDelegate> tableDelegate_;
    std::vector<float> starts_;  // where each cell begins along the list, and the end of the last
    std::vector<Size> sizes_;
    std::map<int, Ref<TableViewCell>> cells_;
    std::vector<Ref<TableViewCell>> free_;
    Weak<TableViewCell> highlighted_;
    Ref<Node> mark_;
    int selected_ = -1;
    bool loaded_ = false;
};
