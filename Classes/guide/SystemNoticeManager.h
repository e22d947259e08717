#pragma once

#include <string>
#include <vector>

#include "Classes/core/CSingleton.h"
#include "Classes/ui/Popup.h"

// The notices of "table/system_notice.xml" that were valid when it was read. They show once after each update.
class SystemNoticeManager : public CSingleton<SystemNoticeManager> {
public:
    SystemNoticeManager() { readSystemNoticeXML(); }
    void resetNeedShow();
    void checkShowBoard();

private:
    void readSystemNoticeXML();

    std::vector<std::string> notices_;
};

class SystemNoticeBoard : public Popup<SystemNoticeBoard> {
public:
    static constexpr Place kPlace{.tag = 550, .z = 100, .dim = 0, .priority = -641};

    explicit SystemNoticeBoard(std::vector<std::string> notices) : notices_(std::move(notices)) {}
    bool init() override;

private:
    std::vector<std::string> notices_;
};
