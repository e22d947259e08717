#pragma once

#include <functional>
#include <string>

#include "Classes/ui/Popup.h"
#include "engine/ui/EditBox.h"

// The popup in which the player types one short text.
//   auto* input = InputLayer::create();
//   input->setTitleSprite("ui/wish.png");
//   input->setCallBackFunction([](const std::string& wish) { … });
//   addChild(input);
class InputLayer : public Popup<InputLayer>, public EditBoxDelegate {
public:
    static constexpr Place kPlace{.z = 0, .priority = -512};

    void setTitleSprite(const std::string& picture);
    void setHodePlace(const std::string& text);  // shown while nothing is typed
    void setCallBackFunction(std::function<void(const std::string&)> callback) { callback_ = std::move(callback); }
    void stayOpen() { staysOpen_ = true; }  // after the callback: the server's reply closes it
    void BtnEnsure(Node* sender, ControlEvent event);

    void editBoxEditingDidBegin(EditBox* box) override;
    void editBoxTextChanged(EditBox* box, const std::string& text) override;
    void editBoxEditingDidEnd(EditBox* box) override;

private:
    bool init() override;

    Ui root_;
    Ui label_;     // shows what is typed
    Point place_;  // of the edit box, which is out of sight while the keyboard is up
    std::string placeHolder_ = "touch to input...";
    std::function<void(const std::string&)> callback_;
    bool staysOpen_ = false;
};
