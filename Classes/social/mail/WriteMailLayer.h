#pragma once

#include "Classes/ui/Popup.h"

// A form for a mail's title and text. The server takes no written mails, so nothing opens it and it sends nothing.
class WriteMailLayer : public Popup<WriteMailLayer> {
public:
    static constexpr Place kPlace{.priority = -256};

    bool init() override;

private:
    void BtnBack();
    void BtnFriend();
    void BtnSend();

    Ui title_, content_;
};
