#pragma once

#include "engine/draw/NineSlice.h"
#include "engine/ui/EditBox.h"

// For screens with an edit box of which they only want to hear some things.
class virEditBox : public EditBoxDelegate {
public:
    using Handler = Method<EditBox*>;
    void setEditBeginFunc(const Handler& handler) { began_ = handler; }
    void setEditEndedFunc(const Handler& handler) { ended_ = handler; }
    void setEditReturnFunc(const Handler& handler) { returned_ = handler; }
    void setEditChangedFunc(const Handler& handler) { changed_ = handler; }

    // For the caller to add.
    EditBox* createEditBox(Size size, float fontSize, int touchPriority, EditBox::InputMode mode,
                           EditBox::ReturnKey key) {
        auto* box = EditBox::create(size, NineSlice::create());
        box->setAnchor(0.5f, 0.5f);
        box->setIgnoresAnchorForPosition(false);
        box->setFont("Arial", fontSize);
        box->setInputMode(mode);
        box->setReturnType(key);
        box->setDelegate(this);
        box->setTouchPriority(touchPriority);
        return box;
    }

    void editBoxEditingDidBegin(EditBox* box) override { began_(box); }
    void editBoxEditingDidEnd(EditBox* box) override { ended_(box); }
    void editBoxTextChanged(EditBox* box, const std::string&) override { changed_(box); }
    void editBoxReturn(EditBox* box) override { returned_(box); }

private:
    Handler began_, ended_, returned_, changed_;
};
