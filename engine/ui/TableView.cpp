#include "engine/ui/TableView.h"

#include <algorithm>

TableView::TableView(TableSource* source, Size viewSize) : ScrollView(viewSize), source_(source) {
    setDirection(Direction::Vertical);
}

void TableView::setTableDelegate(TableDelegate* delegate) {
    tableDelegate_ = delegate;
    setScrollDelegate(delegate);
}

void TableView::setVerticalFillOrder(FillOrder order) {
    shortContentOnTop_ = order == FillOrder::TopDown;
    if (loaded_) reloadData();
}

void TableView::onEnter() {
    if (!loaded_) reloadData();
    ScrollView::onEnter();
}

void TableView::reloadData() { load(false, 0, 0); }
void TableView::reloadInPlace(int before, int now) { load(loaded_, before, now); }

void TableView::load(bool inPlace, int before, int now) {
    const Point place = inPlace ? startOf(before) : Point();
    loaded_ = true;
    while (!cells_.empty()) recycle(cells_.begin()->first);
    int count = source_ ? source_->numberOfCellsInTableView(this) : 0;
    sizes_.clear();
    starts_.assign(1, 0);
    for (int i = 0; i < count; ++i) {
        Size size = source_->tableCellSizeForIndex(this, i);
        if (size == Size()) size = source_->cellSizeForTable(this);
        sizes_.push_back(size);
        starts_.push_back(starts_.back() + (isHorizontal() ? size.width : size.height));
    }
    Size view = getViewSize();
    setScrollContentSize(isHorizontal() ? Size(starts_.back(), view.height) : Size(view.width, starts_.back()));
    if (inPlace)
        shiftContent(place - startOf(now));
    else
        setContentOffset({0, shortContentOnTop_ ? minContainerOffset().y : 0});
    placeMark();
}

// In the container's space, as all below.
Point TableView::startOf(int index) const {
    if (isHorizontal()) return {starts_[index], 0};
    return {0, shortContentOnTop_ ? starts_.back() - starts_[index] : starts_[index]};
}

Rect TableView::cellRect(int index) const {
    Size size = sizes_[index];
    if (isHorizontal()) return Rect({starts_[index], 0}, size);
    return Rect({0, shortContentOnTop_ ? starts_.back() - starts_[index + 1] : starts_[index]}, size);
}

void TableView::offsetChanged() {
    if (!loaded_) return;
    // The part of the list that shows, counted from its first cell.
    Point offset = getContentOffset();
    Size view = getViewSize();
    float length = isHorizontal() ? view.width : view.height;
    float begin = isHorizontal() ? -offset.x : shortContentOnTop_ ? starts_.back() + offset.y - length : -offset.y;
    auto ends = starts_.begin() + 1;
    int first = static_cast<int>(std::upper_bound(ends, starts_.end(), begin) - ends);
    int last = static_cast<int>(std::lower_bound(starts_.begin(), starts_.end() - 1, begin + length) - starts_.begin());

    while (!cells_.empty() && cells_.begin()->first < first) recycle(cells_.begin()->first);
    while (!cells_.empty() && cells_.rbegin()->first >= last) recycle(cells_.rbegin()->first);
    for (int i = first; i < last; ++i)
        if (!cells_.count(i)) build(i);
}

void TableView::build(int index) {
    Ref<TableViewCell> cell = source_ ? source_->tableCellAtIndex(this, index) : nullptr;
    if (!cell) return;
    Rect place = cellRect(index);
    cell->index_ = index;
    cell->setIgnoresAnchorForPosition(false);
    cell->setAnchor(0, 0);
    cell->setPosition(place.origin);
    cell->setContentSize(place.size);
    cells_[index] = cell;
    addChild(cell);
}

void TableView::recycle(int index) {
    Ref<TableViewCell> cell = cells_[index];
    if (cell == highlighted_.get()) released();
    if (tableDelegate_) tableDelegate_->tableCellWillRecycle(this, cell);
    cells_.erase(index);
    cell->removeFromParent();
    cell->index_ = -1;
    free_.push_back(cell);
}

TableViewCell* TableView::cellAtIndex(int index) const {
    auto place = cells_.find(index);
    return place == cells_.end() ? nullptr : place->second.get();
}

TableViewCell* TableView::dequeueCell() {
    if (free_.empty()) return nullptr;
    Ref<TableViewCell> cell = free_.back();
    free_.pop_back();
    cell->retain();
    cell->autorelease();
    return cell;
}

void TableView::scrollViewByIndex(int index, Size, bool animated, bool) {
    if (!loaded_) reloadData();
    if (sizes_.empty()) return;
    Rect cell = cellRect(std::clamp(index, 0, static_cast<int>(sizes_.size()) - 1));
    Point offset = isHorizontal()       ? Point(-cell.left(), getContentOffset().y)
                   : shortContentOnTop_ ? Point(0, getViewSize().height - cell.top())
                                        : Point(0, -cell.bottom());
    setContentOffset(clampOffset(offset), animated);
}

void TableView::setSelectionMark(Node* mark) {
    if (mark_) mark_->removeFromParent();
    mark_ = mark;
    if (mark) addChild(mark, -1);
    placeMark();
}

void TableView::selectCell(int index) {
    selected_ = index;
    placeMark();
}

void TableView::placeMark() {
    if (!mark_) return;
    bool chosen = selected_ >= 0 && selected_ < static_cast<int>(sizes_.size());
    mark_->setVisible(chosen);
    if (chosen) mark_->setPosition(cellRect(selected_).middle());
}

void TableView::pressed(Touch* touch) {
    for (auto& [index, cell] : cells_) {
        if (!cell->contains(touch)) continue;
        highlighted_ = cell.get();
        if (tableDelegate_) tableDelegate_->tableCellHighlight(this, cell);
        return;
    }
}

void TableView::released() {
    Ref<TableViewCell> cell = highlighted_.get();
    highlighted_ = nullptr;
    if (cell && tableDelegate_) tableDelegate_->tableCellUnhighlight(this, cell);
}

void TableView::tapped(Touch* touch) {
    Ref<TableViewCell> cell = highlighted_.get();
    released();
    if (!cell || cell->getIdx() < 0 || !cell->contains(touch)) return;
    selectCell(cell->getIdx());
    if (tableDelegate_) tableDelegate_->tableCellTouched(this, cell, cell->toNode(touch));
}
