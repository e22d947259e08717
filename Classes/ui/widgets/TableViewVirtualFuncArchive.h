#pragma once

#include "Classes/ui/CommonUtils.h"
#include "engine/ui/TableView.h"

// For screens with a list: override the number of rows, their size, initCell() and touchCell().
class TableViewVirtualFuncArchive : public TableSource, public TableDelegate {
public:
    // Fills a row, or a used one anew: it still has its old children.
    virtual void initCell(TableView* /*view*/, TableViewCell* /*cell*/, int /*index*/) {}
    virtual void touchCell(TableView* /*view*/, TableViewCell* /*cell*/, Point /*point*/) {}

    int numberOfCellsInTableView(TableView*) override { return 0; }
    TableViewCell* tableCellAtIndex(TableView* view, int index) override {
        auto* cell = view->dequeueCell();
        if (!cell) cell = TableViewCell::create();
        initCell(view, cell, index);
        return cell;
    }
    void tableCellTouched(TableView* view, TableViewCell* cell, Point point) override { touchCell(view, cell, point); }

    TableView* crateTableView(Node* parent, Point anchor, Point position, Size size, int touchPriority) {
        return CommonUtils::crateTableView(dynamic_cast<Object*>(this), parent, anchor, position, size, touchPriority);
    }
    // Stays where it was scrolled to, as far as the list reaches.
    static void reloadTableViewWithOffSet(TableView* view, Point offset) {
        CommonUtils::reloadTableViewWithOffSet(view, offset);
    }
};
