#pragma once

class shopXML {
public:
    static shopXML* getInstance();
    static void destoryInstance();

    void sendKeyToServer();
    void refreshCurrencyShow();
    void showNowSelectItemNumber(int number);
};
