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
    int state = 0;
    bool complete = false;  // the detail has been read too
    std::vector<int> itemIds, itemCounts;
};

class EmailManager {
public:
    static EmailManager* getInstance();
    static void destoryInstance();

    void getAllMailSimpleInfoFormServer();
    int getTotalUnReadMailNum() const;
    void addNewMail(const MAIL_INFO& mail, bool sort);
    void getAllMailSimpleInfoComplet();
    void showMailDetail(int mailId);
    void setAttachemntReceivecd(const std::vector<int>& mailIds);
    void deleteMailWithVec(const std::vector<int>& mailIds);
};
