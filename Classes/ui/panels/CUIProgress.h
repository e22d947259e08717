#pragma once

#include <string>

#include "Classes/core/CSingleton.h"
#include "engine/scene/Layer.h"

class Label;
class ProgressTimer;

// Covers the screen while something loads, with a bar. There is at most one.
class CUIProgress : public Layer, public CSingleton<CUIProgress> {
public:
    static CUIProgress* create();                             // the caller adds it
    void setPercent(float percent, const std::string& text);  // 0 and "" leave bar and text as they are
    void createButterfly(Node* parent);
    void destory() { removeFromParent(); }

    bool init() override;

private:
    void createBg(Node* parent);
    void createLoadingBar(Node* parent);

    Node* background_ = nullptr;
    ProgressTimer* bar_ = nullptr;
    Label* percentage_ = nullptr;
};
