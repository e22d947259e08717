#include "Classes/room/DepthOrder.h"

#include <algorithm>
#include <vector>

#include "Classes/room/furniture/groundItem.h"

namespace depth {
namespace {

struct Box {
    explicit Box(const Footprint& footprint) : back(footprint.backCorner()), front(footprint.tile) {}
    bool isEmpty() const { return back.x > front.x || back.y > front.y; }

    Point back, front;
};

// The rearmost tile of `a` that is in line with a tile of `b`; without any, its back corner.
Point referenceTile(const Box& a, const Box& b, bool sharesX, bool sharesY) {
    if (sharesY) return sharesX && a.back.x >= b.back.x ? a.back : Point(a.back.x, std::max(a.back.y, b.back.y));
    return sharesX ? Point(std::max(a.back.x, b.back.x), a.back.y) : a.back;
}

bool isInFront(const Box& a, const Box& b, Axis axis) {
    const bool solid = !a.isEmpty() && !b.isEmpty();
    const bool sharesX = solid && a.back.x <= b.front.x && b.back.x <= a.front.x;
    const bool sharesY = solid && a.back.y <= b.front.y && b.back.y <= a.front.y;
    const Point p = referenceTile(a, b, sharesX, sharesY), q = referenceTile(b, a, sharesX, sharesY);
    if (axis == Axis::X) return p.x != q.x ? p.x > q.x : p.y > q.y;
    return p.y != q.y ? p.y > q.y : p.x > q.x;
}

struct Entry {
    Box box;
    Ref<Object> item;
};

void bubble(std::vector<Entry>& entries, Axis axis) {
    bool moved = true;  // after a pass that moved nothing, no later one would
    for (std::size_t end = entries.size(); moved && end > 1; --end) {
        moved = false;
        for (std::size_t i = 1; i < end; ++i) {
            if (!isInFront(entries[i - 1].box, entries[i].box, axis)) continue;
            std::swap(entries[i - 1], entries[i]);
            moved = true;
        }
    }
}

Array* decorationsOn(Object* item) {
    auto* desk = dynamic_cast<groundItem*>(item);
    return desk ? desk->getDecoItemArr() : nullptr;
}

int orderOf(const Object* item, int usual) {
    auto* piece = dynamic_cast<const groundItem*>(item);
    return piece && piece->isLifted() ? virtualFurniture::orderOfLifted() : usual;
}

}  // namespace

bool isInFront(const Footprint& a, const Footprint& b, Axis axis) { return isInFront(Box(a), Box(b), axis); }

void sort(Array& items) {
    static std::vector<Entry> entries;  // keeps its room from frame to frame
    for (int i = 0; i < items.count(); ++i) {
        auto* item = items.at<baseGroundItem>(i);
        entries.push_back({Box(item ? item->getFootprint() : Footprint()), items.at(i)});
    }
    bubble(entries, Axis::X);
    bubble(entries, Axis::Y);
    items.removeAll();
    for (const Entry& entry : entries) items.add(entry.item);
    entries.clear();
}

void sortWithDecorations(Array& items) {
    sort(items);
    for (int i = 0; i < items.count(); ++i)
        if (Array* decorations = decorationsOn(items.at(i))) sort(*decorations);
}

void apply(Array& items) {
    sortWithDecorations(items);
    for (int index = 0; index < items.count(); ++index) {
        const int z = orderOf(items.at(index), index);
        if (auto* item = items.at<Node>(index)) item->setZOrder(z);
        if (Array* decorations = decorationsOn(items.at(index)))
            for (int i = 0; i < decorations->count(); ++i)
                decorations->at<Node>(i)->setZOrder(orderOf(decorations->at(i), z));
    }
}

}  // namespace depth
