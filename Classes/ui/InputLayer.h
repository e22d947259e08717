#pragma once

#include <functional>
#include <string>

#include "Classes/ui/ModalPopup.h"
#include "engine/ui/EditBox.h"

class Label;
class NineSlice;

// The popup in which the player types one short text.
//   auto* input = InputLayer::create();
//   input->setTitleSprite("ui/wish.png");
//   input->setCallBackFunction([](const std::string& wish) { … });
//   addChild(input);
class InputLayer : public ModalPopup, public EditBoxDelegate {
public:
    static InputLayer* create() { return make<InputLayer>(); }
    InputLayer();

    void setTitleSprite(const std::string& picture);
    void setHodePlace(const std::string& text);  // shown while nothing is typed
    void setCallBackFunction(std::function<void(const std::string&)> callback) { callback_ = std::move(callback); }
    void BtnEnsure(Node* sender, ControlEvent event);

    bool ccTouchBegan(Touch* touch) override;
    void editBoxEditingDidBegin(EditBox* box) override;
    void editBoxTextChanged(EditBox* box, const std::string& text) override;
    void editBoxEditingDidEnd(EditBox* box) override;

private:
    bool init() override;

    Weak<Node> root_;
    Weak<Label> label_;  // shows what is typed
    Point place_;        // of the edit box, which is out of sight while the keyboard is up
    std::string placeHolder_ = "touch to input...";
    std::function<void(const std::string&)> callback_;
};
