#pragma once

#include <deque>
#include <map>
#include <string>
#include <vector>

#include "Classes/core/CSingleton.h"
#include "Classes/ui/panels/CProxyBase.h"
#include "engine/scene/Node.h"

// The achievements of "table/achievement.xml". The server keeps stage and progress of each in one common value.
class CAchieveProxy : public CProxyBase, public CSingleton<CAchieveProxy> {
public:
    static constexpr int kKinds = 6;
    enum { kInProgress, kClaimable, kDone };
    struct RewardInfo {
        int uid = 0, count = 0;
    };
    struct AchieveInfo : Object {
        int uid = 0;
        std::vector<RewardInfo> rewards;  // all lists have one entry a stage
        std::vector<std::string> titleInfos;
        int kind = 0;
        std::string desTarget, desTitle;
        int current = 0;
        std::vector<int> totals;
        int stage = 1, stageNum = 0, state = kInProgress, lev = 0;
        std::vector<std::string> des;  // "*": reaching that stage is worth no notice

        const RewardInfo* getRewardInfoByIdx(int idx) const {
            return idx >= 0 && idx < std::ssize(rewards) ? &rewards[idx] : nullptr;
        }
        int getTotalByIdx(int idx) const { return idx >= 0 && idx < std::ssize(totals) ? totals[idx] : 0; }
        std::string getTitleInfoByIdx(int idx) const {
            return idx >= 0 && idx < std::ssize(titleInfos) ? titleInfos[idx] : "";
        }
        bool isReached() const;
    };

    CAchieveProxy() { readLocalInfo(); }
    void readLocalInfo();
    int updateServerInfo(int kind, AchieveInfo& info);  // reads its value as one of that kind; answers its state
    void updateServerInfo(int id);                      // as one of the selected kind
    void setProgressInfo(int kind);
    void sortByProgress();
    const std::vector<Ref<AchieveInfo>>& getAchieveLstByKind(int kind) const;
    AchieveInfo* getAchieveInfoByIdx(int kind, int idx) const;
    AchieveInfo* getAchieveInfoByID(int id) const;
    int getAchieveCount(int kind) const { return static_cast<int>(getAchieveLstByKind(kind).size()); }
    int getAchieveNum(int kind) const;  // of stages
    int getTotal() const;
    int getFinishNum() const;
    int achieveProgress(int kind) const;
    bool hasRewradAchieve() const;
    bool hasRewradAchieveWithKind(int kind) const;

    void openUI(Node* parent, int kind);
    void autoOpen();
    void reflashById(int id);
    void AchieveProxyRefresh();
    void sendGetAchieveInfo();  // asks the server
    void netCallBackAchieveChange(int id);
    void netCallbackRewardSuccess(int id);
    bool popAchieves();  // drops the oldest that was reached, when nothing covers the hub
    void saveToTalkingData(int id);
    void clearData() {}

    void setCurSelKind(int kind) { kind_ = kind; }
    int getCurSelKind() const { return kind_; }
    void setNeedOpen(bool need) { needsOpen_ = need; }
    bool getNeedOpen() const { return needsOpen_; }
    void setOpenParent(Node* parent) { parent_ = parent; }
    Node* getOpenParent() const { return parent_; }

private:
    struct Reached {
        int id, stageBefore;
    };

    std::map<int, std::vector<Ref<AchieveInfo>>> kinds_;
    std::deque<Reached> reached_;
    int kind_ = 0;
    bool needsOpen_ = false;
    Weak<Node> parent_;
};
