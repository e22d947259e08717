#pragma once

#include <string>
#include <vector>

struct MAIL_INFO {
    int id = 0;
    int receiverId = 0;
    int senderId = 0;
    std::string senderNick;
    int type = 0;  // 0 system, 1 and 2 friend
    std::string title;
    std::string content;
    int sendTime = 0;
    int state = 0;          // see MailState
    bool complete = false;  // with its content
    std::vector<int> itemIds, itemCounts;
};

enum MailState : int { kMailRead = 1, kMailHasItems = 2 };  // bits

// The player's mail, as the server keeps it.
class EmailManager {
public:
    static EmailManager* getInstance();
    static void destoryInstance();

    // Unread ones first, then those with something to take, the latest first.
    std::vector<MAIL_INFO> systemMails, friendMails;
    bool loaded = false;

    const MAIL_INFO* getMailInfoById(int mailId) const;  // null: there is none
    void createMailLayer();
    int getTotalUnReadMailNum() const;

    void getAllMailSimpleInfoFormServer();
    void addNewMail(const MAIL_INFO& mail, bool sort);  // or changes the one with its id
    void getAllMailSimpleInfoComplet();
    void reOrderMailList();
    void showMailDetail(int mailId);
    void setAttachemntReceivecd(const std::vector<int>& mailIds);
    void deleteMailWithVec(const std::vector<int>& mailIds);
};
