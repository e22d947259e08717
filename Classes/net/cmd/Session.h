#pragma once

// The commands of the login server, and of the session on the online server.
namespace cmd {

constexpr int kLogin = 1;
constexpr int kCreateRole = 2;
constexpr int kFindOnlineServer = 3;
constexpr int kReportDevice = 4;
constexpr int kSuggestNicks = 5;
constexpr int kEnterServer = 1000;
constexpr int kSessionEnded = 1003;
constexpr int kRelogin = 1041;
constexpr int kLeaveServer = 1042;
constexpr int kVerifyAccount = 1055;

}  // namespace cmd
