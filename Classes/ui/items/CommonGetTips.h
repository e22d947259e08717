#pragma once

#include <string>

#include "Classes/ui/ModalPopup.h"

class Label;
class Sprite;

// A card with a title, a picture and a text. Goes with the next tap.
class CommonGetTips : public ModalPopup {
public:
    static constexpr int kTag = 495;

    // The one on the running scene, or a new one, which is put there if so wished.
    static CommonGetTips* createCommonGetTips(bool addToScene);
    static CommonGetTips* getCommonGetTips();
    static void destoryCommonGetTips();
    void destorySelf() { close(); }

    void setTitle(const std::string& text);
    void setTitleSpr(const std::string& picture);
    void setMainInfo(const std::string& text);
    void setTitleVisible(bool visible);
    void setMainInfoVisible(bool visible);

    CommonGetTips() : ModalPopup(-768) {}
    bool init() override;
    void ccTouchEnded(Touch*) override { close(); }

private:
    Label* title_ = nullptr;
    Label* info_ = nullptr;
    Sprite* picture_ = nullptr;
};
