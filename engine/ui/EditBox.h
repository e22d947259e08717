#pragma once

#include <string>

#include "engine/ui/Control.h"

class EditBox;
class Label;
class NineSlice;

class EditBoxDelegate {
public:
    virtual ~EditBoxDelegate() = default;
    virtual void editBoxEditingDidBegin(EditBox* /*box*/) {}
    virtual void editBoxEditingDidEnd(EditBox* /*box*/) {}
    virtual void editBoxTextChanged(EditBox* /*box*/, const std::string& /*text*/) {}
    virtual void editBoxReturn(EditBox* /*box*/) {}  // after the end of editing
};

// A line, or a box, of text to type in.
class EditBox : public Control {
public:
    enum class InputMode { Any = 0, Phone = 3, SingleLine = 6 };
    enum class ReturnKey { Default = 0, Done = 1, Send = 2 };

    static EditBox* create(Size size, NineSlice* background = nullptr);
    ~EditBox() override;

    void setDelegate(EditBoxDelegate* delegate) { delegate_ = delegate; }
    const std::string& getText() const { return text_; }
    void setText(const std::string& text);  // also from the delegate's calls
    void setPlaceHolder(const std::string& text);
    const std::string& getPlaceHolder() const { return placeHolder_; }
    void setPlaceholderFontColor(Color3 color);
    void setFont(const std::string& name, float size);
    void setFontColor(Color3 color);
    void setMaxLength(int characters) { maxLength_ = characters; }
    int getMaxLength() const { return maxLength_; }
    void setInputMode(InputMode mode);
    void setReturnType(ReturnKey key) { returnKey_ = key; }

    void openKeyboard();
    void closeKeyboard();
    bool isEditing() const;

    // The view's part.
    void insertText(const std::string& text);
    void deleteBackward();
    void pressReturn();
    void editingEnded();

    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void onExit() override;

private:
    void refresh();

    EditBoxDelegate* delegate_ = nullptr;
    std::string text_, placeHolder_;
    Ref<Label> label_;
    Ref<NineSlice> background_;
    Color3 fontColor_, placeHolderColor_{166, 166, 166};
    int maxLength_ = 0;  // 0: any
    InputMode inputMode_ = InputMode::Any;
    ReturnKey returnKey_ = ReturnKey::Default;
};
