#pragma once

#include <concepts>
#include <cstdlib>
#include <functional>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "Classes/ui/Ui.h"

class TableView;

// What the rows of a list are like.
struct Rows {
    std::string layout;       // of one record; without one the row is an empty node of the record's size
    Size size;                // of one record; a 0 across the list: all that there is, shared by the columns
    int columns = 1;          // records side by side (in a horizontal list: one above the other)
    std::optional<Point> at;  // of the layout's root in the record's room; else its middle
    bool horizontal = false;
    float step = 0;  // scrolling comes to rest on multiples of it
};

// What a list can do whatever its records. Like Ui it is a handle, and does nothing while it is empty.
class ListBase {
public:
    const Ui& ui() const { return view_; }  // to place, show or resize it
    TableView* table() const;
    Ui row(int index) const;  // of that record; empty while it is out of sight

    void refresh() const;  // fills the rows anew, and stays where it is
    void scrollTo(int index, bool animated = false) const;
    bool isAtStart() const;
    bool isAtEnd() const;

    void showWhenEmpty(const Ui& hint) const;
    void showArrows(const Ui& back, const Ui& on) const;  // each while the list goes on that way
    void addScrollBar(const std::string& thumb, const std::string& track = {}, float width = 10) const;

protected:
    // The records, by index.
    struct Source {
        virtual ~Source() = default;
        virtual int count() const = 0;
        virtual void fill(const Ui& row, int index) const = 0;
        virtual void tap(int index) const = 0;
        virtual float length(int index) const = 0;  // 0: the usual
    };
    class View;

    void build(const Ui& parent, const Rect& area, const Rows& rows, std::shared_ptr<Source> source);
    void reload() const;
    void reloadInPlace(int before, int now) const;  // a record stays where it is in sight
    std::pair<int, int> inSight() const;            // the first, and behind the last
    int columns() const;

private:
    Ui view_;
};

// A list or grid that owns its records. Every row is built anew from its record, so nothing of another one shows, and
// its handlers capture the record by value.
//
//   List<Offer> offers_;
//   offers_ = {ui[kList], {.layout = "offerRow", .size = {0, 120}}, method(this, &Shop::fillRow)};
//   offers_.onTap([this](const Offer& offer) { showDetails(offer); });
//   offers_.show(todaysOffers());
template <class Record>
class List : public ListBase {
public:
    using Fill = Method<Ui, const Record&, int>;  // the row, its record, and the index for whoever wants it

    List() = default;
    List(const Ui& box, const Rows& rows, const Fill& fill) : List(box, Rect({}, box.size()), rows, fill) {}
    List(const Ui& parent, const Rect& area, const Rows& rows, const Fill& fill) {
        records_->filler = fill;
        build(parent, area, rows, records_);
    }

    void show(std::vector<Record> records) const {  // from its start
        records_->all = std::move(records);
        reload();
    }
    // Stays where it is: whoever reads further down keeps the lines in sight, whatever comes or goes above them.
    void update(std::vector<Record> records) const {
        const auto [before, now] = isAtStart() ? std::pair(0, 0) : stillest(records);
        records_->all = std::move(records);
        reloadInPlace(before, now);
    }
    const std::vector<Record>& records() const { return records_->all; }

    // A tap on a row, beside its buttons.
    void onTap(const Method<const Record&, int>& tapped) const { records_->tapped = tapped; }
    // For rows of different heights (in a horizontal list: widths).
    void measureWith(std::function<float(const Record&)> length) const { records_->measure = std::move(length); }

private:
    // The handlers get copies: they may give the list other records.
    struct Records : Source {
        int count() const override { return static_cast<int>(all.size()); }
        void fill(const Ui& row, int index) const override { filler(row, Record(all[index]), index); }
        void tap(int index) const override { tapped(Record(all[index]), index); }
        float length(int index) const override { return measure ? measure(all[index]) : 0; }

        std::vector<Record> all;
        Fill filler;
        Method<const Record&, int> tapped;
        std::function<float(const Record&)> measure;
    };

    // Of the records in sight the one whose line moves least, by its index before and now.
    std::pair<int, int> stillest(const std::vector<Record>& records) const {
        std::pair found{0, 0};
        if constexpr (std::equality_comparable<Record>) {
            const int columns = this->columns();
            int least = static_cast<int>(records.size());
            for (auto [before, end] = inSight(); before < end; ++before)
                for (int now = 0; now < static_cast<int>(records.size()); ++now)
                    if (int way = std::abs(now / columns - before / columns);
                        way < least && records[now] == records_->all[before]) {
                        least = way;
                        found = {before, now};
                    }
        }
        return found;
    }

    std::shared_ptr<Records> records_ = std::make_shared<Records>();
};
