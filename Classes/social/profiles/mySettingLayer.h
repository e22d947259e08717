#pragma once

#include "Classes/ui/List.h"
#include "Classes/ui/Popup.h"

// Nickname, title and sign in one form, saved together. It stays until the server has them all.
class mySettingLayer : public Popup<mySettingLayer> {
public:
    static constexpr Place kPlace{.tag = 480, .z = 500, .coversFigure = true, .priority = -641};

    static void createmySettingLayer() { open(); }
    static mySettingLayer* getmySettingLayer() { return find(); }
    static void destorymySettingLayer() { closeIfOpen(); }
    void destoryLayer() { close(); }
    bool init() override;
    void takeNick(const std::string& stored);  // which may differ from what was typed
    void closeIfSaved();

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
    bool isRenamed() const;
    bool hasOtherTitle() const;
    bool hasOtherSign() const;
    void BtnSave();

    Ui input_;
    DropDown titles_, signs_;
};
