#pragma once

#include <vector>

#include "Classes/ui/Ui.h"
#include "engine/scene/Layer.h"

// The tab at the hub's right edge that opens half a ring of six buttons.
class newMainUINode : public Layer {
public:
    static constexpr int kTag = 405;  // in the hub

    static newMainUINode* create() { return make<newMainUINode>(); }
    static newMainUINode* getNewMainUINode();  // the hub's, or null
    bool init() override;

    // Of the hub's; nothing happens elsewhere.
    static void sta_reflashRedPoint();
    static void sta_fold();

    void open(bool foldOnly);  // or closes; with foldOnly it never opens
    virtual bool getIsOpen() const { return isOpen_; }
    virtual void setIsOpen(bool open) { isOpen_ = open; }

    void onEnter() override;

private:
    void refreshRedPoint();
    void moved();

    void BtnOpen() { open(false); }
    void BtnArchieve();
    void BtnNPC();
    void BtnLove();
    void BtnArean();
    void BtnSkill();
    void BtnRankList();

    bool isOpen_ = false;
    std::vector<Ui> ring_;
    Ui menu_, tab_, arrow_, halfDisc_, handbookDot_, tabDot_;
};
