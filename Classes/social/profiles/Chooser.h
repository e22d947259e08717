#pragma once

#include "Classes/ui/List.h"
#include "Classes/ui/Popup.h"

// A list from which the player chooses a title or a sign. The server's reply closes it.
class Chooser : public ModalPopup {
public:
    static constexpr int kTag = 304;
    enum Mode { kTitles = 1, kSigns = 2 };

    Mode mode() const { return mode_; }
    virtual void refreshLayer() = 0;

protected:
    static constexpr Tags kFrame{1100, 2202};

    Chooser(const Place& place, int mode);
    bool build(const std::string& layout);
    Ui fillItem(const Ui& item, int id);  // answers the node for the title's picture or the sign's name
    virtual void BtnSelect(int id);

    Ui root_;
    List<int> list_;
    int selected_ = 0;

private:
    void BtnEnsure();
    void BtnCancle() { close(); }

    Mode mode_;
};
