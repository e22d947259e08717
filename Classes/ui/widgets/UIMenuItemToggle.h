#pragma once

#include <string>
#include <vector>

#include "engine/scene/Layer.h"

class MenuItemToggle;

// A row of tabs, of which exactly one is chosen. The three lists have an entry for each tab.
//
//   auto* tabs = UIMenuItemToggle::create({"mail1.png", "gift1.png"}, {"mail2.png", "gift2.png"},
//                                         {{100, 900}, {220, 900}}, method(this, &MailLayer::showTab), -128);
class UIMenuItemToggle : public Layer {
public:
    // The callback gets the chosen tab; its tag is the index. With locks the first three tabs open only with the
    // features that they stand for. Null when the lists differ in length.
    static UIMenuItemToggle* create(const std::vector<std::string>& chosenPictures,
                                    const std::vector<std::string>& otherPictures, const std::vector<Point>& positions,
                                    const Method<Node*>& callback, int touchPriority, Point anchor = {0.5f, 0.5f},
                                    bool hasLocks = false, bool growsWhenPressed = true);
    UIMenuItemToggle(std::vector<std::string> chosen, std::vector<std::string> others, std::vector<Point> positions,
                     const Method<Node*>& callback, int touchPriority, Point anchor, bool hasLocks, bool grows);
    bool init() override;

    void setButtonSelected(int index);
    void setNoScale(bool growsWhenPressed) { grows_ = growsWhenPressed; }  // for tabs built afterwards
    void createToggle();

private:
    void touchCallBack(Node* sender);
    void refreshLock(MenuItemToggle* tab, int index);

    std::vector<std::string> chosen_, others_;
    std::vector<Point> positions_;
    Method<Node*> callback_;
    Point anchor_;
    bool hasLocks_, grows_;
    std::vector<Ref<MenuItemToggle>> tabs_;
};
