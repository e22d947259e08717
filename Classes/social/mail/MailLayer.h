#pragma once

#include "Classes/social/mail/EmailManager.h"
#include "Classes/ui/List.h"
#include "Classes/ui/Popup.h"

// The mailbox: the list of the system's or the friends' mails, or one mail with what it brings.
class MailLayer : public Popup<MailLayer> {
public:
    static constexpr Place kPlace{.tag = 401, .z = 100, .coversFigure = true};

    bool init() override;
    void onEnter() override;

    void showMailLayer();  // the list or the mail, as it is now
    void reloadTableView();
    void showUnReadMailFlag();
    void showOneKeyReceivedButton();
    void readMailWithIndex(int index);
    void showMailDetailByID(int mailId);  // if it is the one that was tapped last
    void resetReadingMailID() { readingId_ = -1; }
    void refreshSystemAndFriendButtonShow() { showOneKeyReceivedButton(); }
    void destoryMailTable() { mails_.ui().remove(); }
    void destoryAttachmentTable() { attachments_.ui().remove(); }
    void BtnBack();
    void BtnDeleteReadedMail() { logLine("delete readed mail"); }

private:
    struct Attachment {
        int itemId, count;
    };

    void fitToScreen();
    void initTableView();
    void showMailDetailInfo();
    float showContent(const std::string& content);
    void initAttachMentTableView(const MAIL_INFO& mail, float top);
    void tappedOutside(Touch* touch) override;

    void MailTypeTouchCallBack(Node* tab);
    void BtnSystemButton();
    void BtnFriendButton();
    void showBox(EmailManager::Box box, const char* reported);
    void BtnReceiveAll();
    void BtnReceive();
    void BtnOneKeyDelete();
    void BtnEnsureDeleteAllReadedMail();
    void BtnBackFromReadMail();

    Ui root_;
    EmailManager::Box box_ = EmailManager::kSystem;
    bool reading_ = false;
    int readingId_ = -1;
    List<MAIL_INFO> mails_;
    List<Attachment> attachments_;
    List<std::string> longContent_;
};
