#pragma once

#include <string>

#include "Classes/ui/Ui.h"

class scrollNumbersNode;

enum ITEMNODEWITHADD_TYPE : int {
    ITEMNODEWITHADD_TYPE_GETWAY = 0,  // a button tells where to get the item
    ITEMNODEWITHADD_TYPE_NUMBER = 1,  // chooses how many of it
};

// An item with its name, and a button or a quantity. Changes of the quantity fire "ITEMNODE_INFO_CHANGED" with this
// node.
class itemNodeWithAddNode : public Node {
public:
    static itemNodeWithAddNode* create(int itemId, ITEMNODEWITHADD_TYPE type, int touchPriority) {
        return make<itemNodeWithAddNode>(itemId, type, touchPriority);
    }
    itemNodeWithAddNode(int itemId, ITEMNODEWITHADD_TYPE type, int touchPriority)
        : itemId_(itemId), type_(type), touchPriority_(touchPriority) {}
    bool init() override;

    void setNodeType(ITEMNODEWITHADD_TYPE type, int touchPriority);
    void setItemId(int itemId, int count = -1);  // −1 leaves the quantity
    void setResaveLastOne(bool keeps);           // the last one the player has cannot be chosen
    void setNumberShow(const std::string& text);
    int getCurrentId() const { return itemId_; }
    int getCurrentNum() const;

    void BtnGetWay(Node* sender);
    // Answers of a confirm dialog that the owner opens; in mode 1 a yes leads to where the workshop takes clothes
    // apart.
    void BtnEnsure(Node* sender);
    void BtnCancel(Node* sender);
    void setConfirmMode(int mode) { confirmMode_ = mode; }

private:
    void numberChanged(Object* chooser);

    int itemId_;
    ITEMNODEWITHADD_TYPE type_;
    int touchPriority_;
    int confirmMode_ = 0;
    bool keepsLast_ = false;
    Ui root_;
    scrollNumbersNode* chooser_ = nullptr;
};
