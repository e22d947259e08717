#pragma once

#include <string>

#include "Classes/ui/Popup.h"

class MenuItemSprite;
class NineSlice;

// The game's yes/no dialog. Either on the running scene, where it stays until somebody closes it:
//   commonSetting::createCommonSettingLayer(text("really"), method(this, &Shop::buy), method(this, &Shop::stay));
// or built by hand, and then it goes by itself when a button has done its work. In short:
//   commonSetting::ask(this, text("really"), [this] { buy(); });
class commonSetting : public ModalPopup {
public:
    static constexpr int kTag = 1210;

    // On the parent at z 110, so that it goes with it.
    static commonSetting* ask(Node* parent, const std::string& text, const Method<Node*>& accepted, int fontSize = 30);

    // A button without an action does nothing.
    static commonSetting* createCommonSettingLayer(const std::string& text, const Method<Node*>& accept,
                                                   const Method<Node*>& cancel, bool singleButton = false,
                                                   int fontSize = 25, bool closesOnOutsideTap = false);
    // Of several on the running scene these mean the one whose button is at work, else the uppermost.
    static void destoryCommonSettingLayer();
    static commonSetting* getCommonSetting();

    static commonSetting* create() { return make<commonSetting>(); }
    commonSetting();

    void setString(const std::string& text, int fontSize);  // one more text, over those that are there
    void setTitle(const std::string&) {}                    // the dialog has none
    void singleButtonModo();                                // only the accept button

    // Run before the dialog goes by itself. They get the button.
    void setAcceptCallBack(const Method<Node*>& callback) { accepted_ = callback; }
    void setCancelCallBack(const Method<Node*>& callback) { cancelled_ = callback; }
    // Instead of that: the dialog stays.
    void addAcceptCallBack(const Method<Node*>& callback);
    void AddCancelCallBack(const Method<Node*>& callback);
    void accept(Node* sender);
    void cancel(Node* sender);

    // A plain file, or else also a frame of a loaded sheet. A missing one changes nothing.
    void setEnsuerButtonImg(const std::string& picture, bool plainFile);
    void setCancelButtonImg(const std::string& picture, bool plainFile);

    // From 1 on, the accept button carries it as its tag while the dialog is shown.
    virtual int getMsg() const { return msg_; }
    virtual void setMsg(int msg) { msg_ = msg; }

    void onEnter() override;

private:
    bool init() override;
    void tappedOutside(Touch* touch) override;
    Method<Node*> answering(const Method<Node*>& callback);
    bool isOnFrame(const Touch* touch) const;

    Weak<NineSlice> frame_;
    Weak<MenuItemSprite> acceptButton_, cancelButton_;
    Method<Node*> accepted_, cancelled_;
    int msg_ = 0;
};
