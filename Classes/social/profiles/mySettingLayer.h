#pragma once

#include "Classes/ui/List.h"
#include "Classes/ui/Popup.h"

// Nickname, title and sign in one form, saved together.
class mySettingLayer : public Popup<mySettingLayer> {
public:
    static constexpr Place kPlace{.tag = 480, .z = 500, .coversFigure = true, .priority = -641};

    static void createmySettingLayer() { open(); }
    void destoryLayer() { close(); }
    bool init() override;

private:
    struct DropDown {
        Ui ui;
        List<int> list;
        std::function<std::string(int)> nameOf;
        int selected = 0;
        bool isOpen = false;
    };

    void build(DropDown& drop, const Ui& holder, std::vector<int> ids);
    static void fillRow(const DropDown& drop, const Ui& row, int id);
    void BtnOpen(DropDown& drop);
    void OpenNode(DropDown& drop, bool open);
    void setButtonCanTouch(bool can);
    void BtnSave();

    Ui input_;
    DropDown titles_, signs_;
};
