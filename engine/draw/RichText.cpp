#include "engine/draw/RichText.h"

#include <algorithm>

void RichText::setAdaptToContent(bool adapts) {
    adapts_ = adapts;
    arrange();
}

void RichText::setContentSize(Size size) {
    box_ = size;
    arrange();
}

void RichText::setNeedXCenter(bool needed) {
    centersX_ = needed;
    arrange();
}

void RichText::setNeedYCenter(bool needed) {
    centersY_ = needed;
    arrange();
}

void RichText::addElement(Node* node, int tag) {
    if (!node) return;
    addChild(node, 0, tag);
    append(node);
}

void RichText::addNewLine() { append(nullptr); }

void RichText::removeAllElements() {
    for (auto& element : std::exchange(elements_, {})) removeChild(element);
    arrange();
}

int RichText::elementCount() const {
    return static_cast<int>(
        std::count_if(elements_.begin(), elements_.end(), [](auto& element) { return element.get(); }));
}

void RichText::flow(std::size_t element) {
    constexpr float kTolerance = 0.01f;
    const Node* node = elements_[element];
    Size size = node ? node->getBoundingBox().size : Size();
    float used = lines_.back().size.width;
    bool full = !adapts_ && used > 0 && used + size.width > box_.width + kTolerance;
    if (!node || full) lines_.push_back({element, element, {}, all_.height});
    Line& line = lines_.back();
    line.end = element + 1;
    line.size = {line.size.width + size.width, std::max(line.size.height, size.height)};
    all_ = {std::max(all_.width, line.size.width), line.above + line.size.height};
}

Point RichText::corner(const Line& line) const {
    Size size = outerSize();
    float top = centersY_ ? (size.height + all_.height) / 2 : size.height;
    return {centersX_ ? (size.width - line.size.width) / 2 : 0, top - line.above - line.size.height};
}

// Answers its width.
static float put(Node* node, Point corner) {
    if (!node) return 0;
    Rect box = node->getBoundingBox();
    node->setPosition(node->getPosition() + corner - box.origin);
    return box.size.width;
}

// Moves only the lines that the new element shifts.
void RichText::append(Node* node) {
    const Point firstBefore = corner(lines_.front()), lastBefore = corner(lines_.back());
    const float used = lines_.back().size.width;
    const std::size_t last = lines_.size() - 1;
    elements_.emplace_back(node);
    flow(elements_.size() - 1);
    Node::setContentSize(outerSize());

    if (corner(lines_.front()) != firstBefore) return placeFrom(0);
    if (last + 1 < lines_.size() || corner(lines_[last]) != lastBefore) return placeFrom(last);
    put(node, lastBefore + Point(used, 0));
}

void RichText::placeFrom(std::size_t firstLine) {
    for (std::size_t n = firstLine; n < lines_.size(); ++n) {
        Point at = corner(lines_[n]);
        for (std::size_t i = lines_[n].begin; i < lines_[n].end; ++i) at.x += put(elements_[i], at);
    }
}

void RichText::arrange() {
    lines_.assign(1, Line());
    all_ = {};
    for (std::size_t i = 0; i < elements_.size(); ++i) flow(i);
    Node::setContentSize(outerSize());
    placeFrom(0);
}
