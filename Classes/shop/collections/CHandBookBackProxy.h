#pragma once

#include <string>
#include <vector>

#include "Classes/core/CSingleton.h"
#include "Classes/ui/panels/CProxyBase.h"

class Node;

// The kinds of achievements and of collections, from "table/achieveType.xml".
class CHandBookBackProxy : public CProxyBase, public CSingleton<CHandBookBackProxy> {
public:
    struct AchieveTypeInfo : Object {
        int kind = 0;
        std::string name, picture, titlePic;
    };

    CHandBookBackProxy() { readLocalInfo(); }
    void readLocalInfo();
    int getAchieveNum() const { return static_cast<int>(achievements_.size()); }
    int getBookNum() const { return static_cast<int>(books_.size()); }
    AchieveTypeInfo* getAchieveInfo(int idx) const {
        return idx >= 0 && idx < getAchieveNum() ? achievements_[idx].get() : nullptr;
    }
    AchieveTypeInfo* getBookInfo(int idx) const { return idx >= 0 && idx < getBookNum() ? books_[idx].get() : nullptr; }
    AchieveTypeInfo* getAchieveInfoByKind(int kind) const;
    AchieveTypeInfo* getBookInfoByKind(int kind) const;
    void openPanel(Node* parent);

private:
    std::vector<Ref<AchieveTypeInfo>> achievements_, books_;
};
