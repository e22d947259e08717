#pragma once

#include <vector>

#include "engine/scene/Node.h"

// Nodes in lines, like words: the next line begins where the width ends or where addNewLine() says.
class RichText : public Node {
public:
    static RichText* create() { return make<RichText>(); }
    RichText();

    void setAdaptToContent(bool adapt);  // on: as large as its lines; off: wraps at its width
    void setContentSize(Size size) override;
    void addElement(Node* node, int tag = 0, Color3 color = kWhite, int opacity = 255);  // also while shown
    void addNewLine();
    void removeAllElements();
    int elementCount() const;
    void setNeedXCenter(bool needed);  // lines centred across
    void setNeedYCenter(bool needed);  // the block centred between top and bottom

private:
    void arrange();

    struct Element {
        Ref<Node> node;  // null: a line break
    };
    std::vector<Element> elements_;
    Size box_;
    bool adapts_ = false;
    bool centerX_ = false, centerY_ = false;
};
