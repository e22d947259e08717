#pragma once

#include "engine/scene/Layer.h"

class Label;

// Makes a text look and act like a link. It becomes the label's child.
class CUnderlineTTF : public Layer {
public:
    static CUnderlineTTF* create(Label* label) { return make<CUnderlineTTF>(label); }
    explicit CUnderlineTTF(Label* label) : label_(label) {}

    void setCallBack(const Method<int>& tapped) { tapped_ = tapped; }  // gets this layer's tag

    bool init() override;
    bool ccTouchBegan(Touch* touch) override;

private:
    Label* label_;  // the parent
    Method<int> tapped_;
};
