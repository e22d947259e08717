#pragma once

// The commands of mail.
namespace cmd {

constexpr int kSendMail = 1028;
constexpr int kGetMails = 1029;
constexpr int kReadMail = 1030;
constexpr int kTakeAttachments = 1031;
constexpr int kDeleteMails = 1032;
constexpr int kMailCame = 8002;
constexpr int kMailsChanged = 8007;

}  // namespace cmd
