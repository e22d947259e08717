#pragma once

// The commands of couples.
namespace cmd {

constexpr int kPropose = 1093;
constexpr int kAnswerProposal = 1094;
constexpr int kSeparate = 1096;
constexpr int kProposalAnswered = 1095;
constexpr int kSeparated = 1097;
constexpr int kProposed = 1099;
constexpr int kGiveToPartner = 1114;
constexpr int kTakeCoupleReward = 1213;
constexpr int kSetWish = 1152;
constexpr int kSetLabels = 1153;
constexpr int kSearchByLabels = 1154;
constexpr int kGetOwnCard = 1155;
constexpr int kSearchPerson = 1206;

}  // namespace cmd
