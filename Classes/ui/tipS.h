#pragma once

#include <string>

#include "Classes/ui/nodes/CPopUIManager.h"

// A toast: a line in the middle of the screen that goes by itself. A new one takes the place of the last.
//   tipS::createWithXml("SRewardLayer_notYet");
class tipS : public Layer, public NoPopup {
public:
    static constexpr int kTag = 113;

    static tipS* create(const std::string& text, int type = 0);
    static tipS* createWithXml(const std::string& key);  // the text of that key
    static tipS* create() { return make<tipS>(""); }     // on no scene
    explicit tipS(std::string text) : text_(std::move(text)) {}

    void destoryLayer(float seconds = 0);  // fades out, then goes

    inline static int textType = 0;

private:
    bool init() override;
    std::string text_;
    bool leaving_ = false;
};

// A toast that stays until the next touch, which does nothing else.
class tipsEx : public Layer, public NoPopup {
public:
    static constexpr int kTag = 468;

    static tipsEx* create(const std::string& text, int type = 0);
    explicit tipsEx(const std::string& text);

    void destoryLayer(float /*seconds*/ = 0) { removeFromParent(); }
    bool ccTouchBegan(Touch*) override;

    inline static int textType = 0;

private:
    bool init() override;
    std::string text_;
};
