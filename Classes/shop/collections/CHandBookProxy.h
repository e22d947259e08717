#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/core/CSingleton.h"
#include "Classes/ui/panels/CProxyBase.h"
#include "engine/scene/Node.h"

// The book of collections: whoever owns all of a suit is rewarded once.
class CHandBookProxy : public CProxyBase, public CSingleton<CHandBookProxy> {
public:
    enum Sex : int { SEX_BOY, SEX_GIRL };
    enum { kIncomplete, kTaken, kClaimable };
    struct Collection : Object {
        int uid = 0, idx = 0, _idx = 0, kind = 0;  // idx: its row in the table; _idx: among those of its kind
        std::vector<int> needItems;
        int rewardItem = 0, rewardCount = 0, sex = 0;
        std::string name, showPicture;
        int rewardState = kIncomplete, suitID = 0;
        std::string suitPic;
    };

    CHandBookProxy() { readLocalInfo(); }
    void readLocalInfo();
    using Collections = std::vector<Ref<Collection>>;
    Collection* getCollectionInfo(int id) const;
    Collection* getCollectionInfo(int kind, int idx) const;
    const Collections& getCollectionLstByKind(int kind) const;
    const Collections& getCurrentCollectionLst() const { return getCollectionLstByKind(kind_); }
    int getCollectionNum() const;
    int getCollectionNumByKind(int kind) const { return static_cast<int>(getCollectionLstByKind(kind).size()); }
    int getFinishNum() const;
    int getCurClothNum(const Collection* collection) const;
    int stateOf(const Collection& collection) const;  // as of now
    int _getStateFormComData(int kind, int idx) const;
    bool hasRewardHandBookWithKind(int kind) const;
    bool hasRewardHandBook() const;
    int getHandBookProgressWithKind(int kind) const;
    int getIndexForID(int suitId) const;  // from 1; 0: none
    int getKindForID(int suitId) const;
    void updataState();
    void updataState(int id);
    void sort();

    void openPanel(Node* parent, int position);
    void openPanelByID(Node* parent, int suitId);
    void autoOpen();
    void sendGetHandBookInfo();
    void netCallbackRewardSuccess(int id);
    void HandBookProxyRefresh();

    void setCurSelKind(int kind) { kind_ = kind; }
    int getCurSelKind() const { return kind_; }
    void setCurSelSex(int sex) { sex_ = sex; }
    int getCurSelSex() const { return sex_; }
    void setNeedOpen(bool need) { needsOpen_ = need; }
    void setOpenParent(Node* parent) { parent_ = parent; }

private:
    std::map<int, Collections> kinds_;
    int kind_ = 0, sex_ = SEX_GIRL;
    bool needsOpen_ = false;
    Weak<Node> parent_;
};
