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

// A line of text to type in, or several where the box is high enough. A tap opens the keyboard; a tap elsewhere closes
// it, and so does the return key where there is one line.
class EditBox : public Control {
public:
    enum class InputMode { Any = 0, Phone = 3, SingleLine = 6 };
    enum class ReturnKey { Default = 0, Done = 1, Send = 2 };

    static EditBox* create(Size size, NineSlice* background = nullptr);
    EditBox(Size size, NineSlice* background);
    ~EditBox() override;

    void setDelegate(EditBoxDelegate* delegate);  // not owned
    const std::string& getText() const { return text_; }
    void setText(const std::string& text);  // also from the delegate's calls
    void setPlaceHolder(const std::string& text);
    void setPlaceholderFontColor(Color3 color);
    void setFont(const std::string& name, float size);
    float getFontSize() const;
    void setFontColor(Color3 color);
    void setMaxLength(int characters) { maxLength_ = characters; }  // for what is typed; 0: any
    void setInputMode(InputMode mode);
    void setReturnType(ReturnKey key) { returnKey_ = key; }

    void openKeyboard();
    void closeKeyboard();
    bool isEditing() const;

    // The view's part.
    void insertText(const std::string& text);
    void deleteBackward();
    void editingEnded();

    void setContentSize(Size size) override;
    void onExit() override;

protected:
    void clicked() override { openKeyboard(); }

private:
    class TapsElsewhere;
    void type(const std::string& text);
    void pressReturn();
    template <class Call>
    void tellDelegate(Call&& call);
    void refresh();
    bool hasManyLines() const;

    EditBoxDelegate* delegate_ = nullptr;
    Weak<Object> delegateObject_;
    bool delegateIsObject_ = false;
    std::unique_ptr<TapsElsewhere> tapsElsewhere_;  // while editing
    std::string text_, placeHolder_;
    Ref<Label> label_;
    Ref<NineSlice> background_;
    Color3 fontColor_, placeHolderColor_{166, 166, 166};
    int maxLength_ = 0;
    InputMode inputMode_ = InputMode::Any;
    ReturnKey returnKey_ = ReturnKey::Default;
};
