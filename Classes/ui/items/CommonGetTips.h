#pragma once

#include <string>

#include "Classes/ui/Popup.h"

// A card with a title, a picture and a text. Goes with the next tap.
class CommonGetTips : public Popup<CommonGetTips> {
public:
    static constexpr int kTag = 495;
    static constexpr Place kPlace{.tag = kTag, .z = 1200, .stacks = true, .priority = -768};

    // The one on the running scene, or a new one, which is put there if so wished.
    static CommonGetTips* createCommonGetTips(bool addToScene);
    static CommonGetTips* getCommonGetTips() { return find(); }
    static void destoryCommonGetTips() { closeIfOpen(); }
    void destorySelf() { close(); }

    void setTitle(const std::string& text) { title_.text(text); }
    void setTitleSpr(const std::string& picture) { picture_.picture(picture); }
    void setMainInfo(const std::string& text) { info_.text(text); }
    void setTitleVisible(bool visible) { title_.show(visible); }
    void setMainInfoVisible(bool visible) { info_.show(visible); }
    // The card has no such button of its own; an owner that adds one gives it BtnGet.
    void setGetButtonFunc(const Method<>& get) { get_ = get; }
    void BtnGet() { get_(); }

    bool init() override;

private:
    Ui title_, info_, picture_;
    Method<> get_;
};
