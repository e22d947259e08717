#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

struct MailShare {
    struct Mail {
        uint32_t id, sender;
        std::string title, content;
        std::map<uint32_t, int32_t> items;
        uint32_t sentAt = 0;
        bool read = false;
    };
    std::vector<Mail> mails;
    uint32_t lastMail = 0;
};
