#pragma once

#include <string>

#include "Classes/ui/List.h"
#include "Classes/ui/Popup.h"

class itemNode;

// The panel "NPCBubbleList" with the current character beside it and its speech bubble: what the draw and the gifts
// share. A screen derives from Popup<T, VirtualNPCBubbleCCBI> and calls this init() first.
class VirtualNPCBubbleCCBI : public ModalPopup {
public:
    bool init() override;
    void showTalkAction();

protected:
    static constexpr Tags kGiftPart{2}, kDrawPart{3}, kTitle{1, 3};

    explicit VirtualNPCBubbleCCBI(const Place& place);
    void say(const std::string& line);
    // Item ids, four in a row. `prepare` gets each cell once it has its item.
    static List<int> addItemGrid(const Ui& box, const Method<itemNode*>& prepare);

    const int npcId_;
    Ui root_, figure_;
};
