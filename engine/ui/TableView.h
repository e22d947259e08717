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
    virtual Size tableCellSizeForIndex(TableView* table, int /*index*/) { return cellSizeForTable(table); }
};

class TableDelegate : public ScrollViewDelegate {
public:
    // The point is in the cell's space. The handler may reload, rebuild or remove the table.
    virtual void tableCellTouched(TableView* /*table*/, TableViewCell* /*cell*/, Point /*point*/) {}
    virtual void tableCellHighlight(TableView* /*table*/, TableViewCell* /*cell*/) {}
    virtual void tableCellUnhighlight(TableView* /*table*/, TableViewCell* /*cell*/) {}
    virtual void tableCellWillRecycle(TableView* /*table*/, TableViewCell* /*cell*/) {}
};

// A long list that builds only the cells in sight. The tree is table → container → cell.
class TableView : public ScrollView {
public:
    enum class FillOrder { TopDown, BottomUp };

    static TableView* create(TableSource* source, Size viewSize);
    TableView(TableSource* source, Size viewSize);

    void setDataSource(TableSource* source);
    void setTableDelegate(TableDelegate* delegate);
    void setVerticalFillOrder(FillOrder order);

    void reloadData();  // builds the cells in sight at once and returns to the first one
    TableViewCell* cellAtIndex(int index) const;  // null when it isn't built
    TableViewCell* dequeueCell();                 // null when none is free
    void updateCellAtIndex(int index);
    // Brings a cell into view.
    void scrollViewByIndex(int index, Size cellSize, bool animated, bool flag = false);
    // A picture that marks the chosen cell.
    void setSelectionMark(Node* mark) { mark_ = mark; }
    void setViewSize(Size size) override;

protected:
    void offsetChanged() override;
    void tapped(Touch* touch) override;
    void pressed(Touch* touch) override;
    void released() override;

private:
    TableSource* source_ = nullptr;
    TableDelegate* tableDelegate_ = nullptr;
    Weak<Object> sourceObject_, tableDelegateObject_;
    FillOrder fillOrder_ = FillOrder::TopDown;
    std::vector<float> starts_;  // where each cell begins along the list, and the end of the last
    std::map<int, Ref<TableViewCell>> cells_;
    std::vector<Ref<TableViewCell>> free_;
    Weak<TableViewCell> highlighted_;
    Ref<Node> mark_;
};
