#include "Classes/social/mail/EmailManager.h"

#include <algorithm>

#include "Classes/core/LoginSteps.h"
#include "Classes/core/LogoutSteps.h"
#include "Classes/fitting/hub/mainUINodeLayer.h"
#include "Classes/net/GameNetDelegate.h"

static const AtLogout freeEmailManager(LogoutStep::EmailManager, &EmailManager::destoryInstance);
static const AfterLogin fetch(LoginStep::EmailManager,
                              [] { EmailManager::getInstance()->getAllMailSimpleInfoFormServer(); });

static EmailManager& mailbox() {
    static EmailManager instance;
    return instance;
}

EmailManager* EmailManager::getInstance() { return &mailbox(); }
void EmailManager::destoryInstance() { mailbox() = {}; }

const MAIL_INFO* EmailManager::getMailInfoById(int mailId) const {
    for (const auto* mails : {&systemMails, &friendMails})
        for (const MAIL_INFO& mail : *mails)
            if (mail.id == mailId) return &mail;
    return nullptr;
}

int EmailManager::getTotalUnReadMailNum() const {
    auto unread = [](const MAIL_INFO& mail) { return !(mail.state & kMailRead); };
    return static_cast<int>(std::ranges::count_if(systemMails, unread) + std::ranges::count_if(friendMails, unread));
}

void EmailManager::getAllMailSimpleInfoFormServer() { GameNetDelegate::sharedDelegate()->CS_get_mail_list(); }

void EmailManager::addNewMail(const MAIL_INFO& mail, bool sort) {
    if (mail.type >= 0 && mail.type <= 2) {
        auto& mails = mail.type == 0 ? systemMails : friendMails;
        auto known = std::ranges::find(mails, mail.id, &MAIL_INFO::id);
        if (known == mails.end())
            mails.push_back(mail);
        else
            *known = mail;
    }
    if (sort) reOrderMailList();
    loaded = true;
    mainUINodeLayer::sta_refreshMail();
}

void EmailManager::getAllMailSimpleInfoComplet() {
    loaded = true;
    reOrderMailList();
    mainUINodeLayer::sta_refreshMail();
}

void EmailManager::reOrderMailList() {
    auto order = [](const MAIL_INFO& mail) {
        bool read = mail.state & kMailRead;
        return std::tuple(read, read && !(mail.state & kMailHasItems), -mail.sendTime);
    };
    std::ranges::stable_sort(systemMails, {}, order);
    std::ranges::stable_sort(friendMails, {}, order);
}

void EmailManager::setAttachemntReceivecd(const std::vector<int>& mailIds) {
    for (auto* mails : {&systemMails, &friendMails}) {
        for (MAIL_INFO& mail : *mails) {
            if (!std::ranges::count(mailIds, mail.id)) continue;
            mail.itemIds.clear();
            mail.itemCounts.clear();
            mail.state = kMailRead;
        }
    }
    mainUINodeLayer::sta_refreshMail();
}

void EmailManager::deleteMailWithVec(const std::vector<int>& mailIds) {
    auto gone = [&](const MAIL_INFO& mail) { return std::ranges::count(mailIds, mail.id) > 0; };
    std::erase_if(systemMails, gone);
    std::erase_if(friendMails, gone);
    mainUINodeLayer::sta_refreshMail();
}
