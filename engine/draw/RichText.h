#pragma once

#include <vector>

#include "engine/scene/Node.h"

// Nodes in lines, like words: the next line begins where the width ends or where addNewLine() says.
class RichText : public Node {
public:
    static RichText* create() { return make<RichText>(); }
    RichText() { setAnchor(0.5f, 0.5f); }

    void setAdaptToContent(bool adapts);  // on: as large as its lines; off: wraps at its width
    void setContentSize(Size size) override;
    void addElement(Node* node, int tag = kNoTag);  // also while shown; empty labels count
    void addNewLine();
    void removeAllElements();
    int elementCount() const;  // without the line breaks
    float getTextHeight() const { return all_.height; }
    void setNeedXCenter(bool needed);  // each line in the middle
    void setNeedYCenter(bool needed);  // all lines halfway between top and bottom

private:
    struct Line {
        std::size_t begin = 0, end = 0;
        Size size;
        float above = 0;  // the height of the lines before it
    };
    void append(Node* node);
    void flow(std::size_t element);  // into the last line, or a new one
    Size outerSize() const { return adapts_ ? all_ : box_; }
    Point corner(const Line& line) const;  // bottom left
    void placeFrom(std::size_t firstLine);
    void arrange();

    std::vector<Ref<Node>> elements_;  // null: a line break
    std::vector<Line> lines_ = std::vector<Line>(1);
    Size all_;  // of the lines together
    Size box_;
    bool adapts_ = false;
    bool centersX_ = false, centersY_ = false;
};
