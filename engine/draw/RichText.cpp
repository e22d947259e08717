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
    elements_.emplace_back(node);
    addChild(node, 0, tag);
    arrange();
}

void RichText::addNewLine() {
    elements_.emplace_back();
    arrange();
}

void RichText::removeAllElements() {
    for (auto& element : std::exchange(elements_, {})) removeChild(element);
    arrange();
}

int RichText::elementCount() const {
    return static_cast<int>(
        std::count_if(elements_.begin(), elements_.end(), [](auto& element) { return element.get(); }));
}

std::vector<RichText::Line> RichText::breakLines() const {
    constexpr float kTolerance = 0.01f;
    std::vector<Line> lines{{0, 0, {}}};
    for (std::size_t i = 0; i < elements_.size(); ++i) {
        Size size = elements_[i] ? elements_[i]->getBoundingBox().size : Size();
        Line* line = &lines.back();
        bool full = !adapts_ && line->size.width > 0 && line->size.width + size.width > box_.width + kTolerance;
        if (!elements_[i] || full) {
            lines.push_back({i, i, {}});
            line = &lines.back();
        }
        line->end = i + 1;
        line->size = {line->size.width + size.width, std::max(line->size.height, size.height)};
    }
    return lines;
}

void RichText::arrange() {
    auto lines = breakLines();
    Size all;
    for (const Line& line : lines) all = {std::max(all.width, line.size.width), all.height + line.size.height};
    Size size = adapts_ ? all : box_;
    Node::setContentSize(size);

    float y = centersY_ ? (size.height + all.height) / 2 : size.height;
    for (const Line& line : lines) {
        y -= line.size.height;
        float x = centersX_ ? (size.width - line.size.width) / 2 : 0;
        for (std::size_t i = line.begin; i < line.end; ++i) {
            Node* node = elements_[i];
            if (!node) continue;
            Rect place = node->getBoundingBox();
            node->setPosition(node->getPosition() + Point(x, y) - place.origin);
            x += place.size.width;
        }
    }
}
