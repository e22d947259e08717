#pragma once

class SystemNoticeManager {
public:
    static SystemNoticeManager* getInstance();
    static void destoryInstance();
    void resetNeedShow();
    void checkShowBoard();
};
