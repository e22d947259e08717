#include "Classes/ui/List.h"

#include <algorithm>

#include "engine/draw/NineSlice.h"
#include "engine/ui/TableView.h"

// A cell of the table is one line of records, which are its children with the tags 1, 2 …
class ListBase::View : public TableView, public TableSource, public TableDelegate {
public:
    View(Size size, Rows rows, std::shared_ptr<Source> source)
        : TableView(nullptr, size), rows(std::move(rows)), source(std::move(source)) {
        this->rows.columns = std::max(1, this->rows.columns);
        setDataSource(this);
        setTableDelegate(this);
        if (this->rows.horizontal) setDirection(Direction::Horizontal);
        this->rows.horizontal ? setMoveStepX(this->rows.step) : setMoveStepY(this->rows.step);
    }

    // How far it can still be scrolled towards its start, and towards its end.
    std::pair<float, float> leftToScroll() const {
        Point offset = getContentOffset(), low = minContainerOffset(), high = maxContainerOffset();
        if (rows.horizontal) return {high.x - offset.x, offset.x - low.x};
        return {offset.y - low.y, high.y - offset.y};
    }
    bool isAtStart() const { return leftToScroll().first <= kNearEnd; }
    bool isAtEnd() const { return leftToScroll().second <= kNearEnd; }

    void showMarks() const {
        emptyHint.show(source->count() == 0);
        backArrow.show(!isAtStart());
        onArrow.show(!isAtEnd());
    }

    Rows rows;
    std::shared_ptr<Source> source;
    Ui emptyHint, backArrow, onArrow;

private:
    static constexpr float kNearEnd = 5;

    // The room of one record of a line, in the cell's space.
    Rect roomOf(int line, int column) const {
        Size size = rows.size, view = getViewSize();
        float &along = rows.horizontal ? size.width : size.height, &across = rows.horizontal ? size.height : size.width;
        if (across <= 0) across = (rows.horizontal ? view.height : view.width) / rows.columns;
        int first = line * rows.columns;
        if (float own = first < source->count() ? source->length(first) : 0; own > 0) along = own;
        return {rows.horizontal ? Point(0, (rows.columns - 1 - column) * across) : Point(column * across, 0), size};
    }

    int numberOfCellsInTableView(TableView*) override { return (source->count() + rows.columns - 1) / rows.columns; }

    Size tableCellSizeForIndex(TableView*, int line) override {
        Size one = roomOf(line, 0).size;
        return rows.horizontal ? Size(one.width, one.height * rows.columns)
                               : Size(one.width * rows.columns, one.height);
    }

    TableViewCell* tableCellAtIndex(TableView*, int line) override {
        auto* cell = dequeueCell();
        if (!cell) cell = TableViewCell::create();
        Ui holder = Ui(cell, "row").clear();
        for (int column = 0, index = line * rows.columns; column < rows.columns && index < source->count(); ++column) {
            Rect room = roomOf(line, column);
            Ui row = rows.layout.empty()
                         ? holder.addNode(room.origin).size(room.size)
                         : holder.addLayout(rows.layout, room.origin + rows.at.value_or(room.size.middle()));
            if (!rows.layout.empty() && !rows.at) row.anchor(0.5f, 0.5f);
            source->fill(row.z(1).tag(1 + column), index++);
        }
        return cell;
    }

    void tableCellTouched(TableView*, TableViewCell* cell, Point point) override {
        for (int line = cell->getIdx(), column = 0; column < rows.columns; ++column) {
            int index = line * rows.columns + column;
            if (index < source->count() && roomOf(line, column).contains(point)) return source->tap(index);
        }
    }

    void scrollViewDidScroll(ScrollView*) override { showMarks(); }
};

void ListBase::build(const Ui& parent, const Rect& area, const Rows& rows, std::shared_ptr<Source> source) {
    view_ = parent.add(make<View>(area.size, rows, std::move(source)), area.origin);
}

void ListBase::reload() const {
    if (Ref<View> view = view_.as<View>()) view->reloadData();
}

void ListBase::reloadInPlace(int before, int now) const {
    if (Ref<View> view = view_.as<View>()) view->reloadInPlace(before / view->rows.columns, now / view->rows.columns);
}

std::pair<int, int> ListBase::inSight() const {
    const auto* view = view_.as<View>();
    if (!view) return {0, 0};
    const int lines = view->getCellCount();
    int first = 0;
    while (first < lines && !view->cellAtIndex(first)) ++first;
    int end = first;
    while (end < lines && view->cellAtIndex(end)) ++end;
    return {first * view->rows.columns, std::min(end * view->rows.columns, view->source->count())};
}

int ListBase::columns() const { return view_ ? view_.as<View>()->rows.columns : 1; }
TableView* ListBase::table() const { return view_.as<TableView>(); }
void ListBase::refresh() const { reloadInPlace(0, 0); }

Ui ListBase::row(int index) const {
    auto* view = view_.as<View>();
    if (!view || index < 0) return {};
    int columns = view->rows.columns;
    return {child(view->cellAtIndex(index / columns), 1 + index % columns), view->rows.layout};
}

void ListBase::scrollTo(int index, bool animated) const {
    if (auto* view = view_.as<View>()) view->scrollViewByIndex(index / view->rows.columns, {}, animated);
}

bool ListBase::isAtStart() const { return !view_ || view_.as<View>()->isAtStart(); }
bool ListBase::isAtEnd() const { return !view_ || view_.as<View>()->isAtEnd(); }

void ListBase::showWhenEmpty(const Ui& hint) const {
    if (auto* view = view_.as<View>()) {
        view->emptyHint = hint;
        view->showMarks();
    }
}

void ListBase::showArrows(const Ui& back, const Ui& on) const {
    if (auto* view = view_.as<View>()) {
        view->backArrow = back;
        view->onArrow = on;
        view->showMarks();
    }
}

void ListBase::addScrollBar(const std::string& thumb, const std::string& track, float width) const {
    if (auto* view = table())
        view->setScrollBar(track.empty() ? nullptr : NineSlice::create(track), NineSlice::create(thumb), width);
}
