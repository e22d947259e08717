#pragma once

#include <string>
#include <vector>

#include "Classes/core/CSingleton.h"
#include "Classes/ui/panels/CProxyBase.h"

class Node;

// The kinds of achievements and of collections, from "table/achieveType.xml".
class CHandBookBackProxy : public CProxyBase, public CSingleton<CHandBookBackProxy> {
public:
    struct AchieveTypeInfo {
        int kind = 0;
        std::string name, picture, titlePic;
    };

    CHandBookBackProxy() { readLocalInfo(); }
    void readLocalInfo();
    int getAchieveNum() const { return static_cast<int>(achievements_.size()); }
    int getBookNum() const { return static_cast<int>(books_.size()); }
    AchieveTypeInfo* getAchieveInfo(int idx) {
        return idx >= 0 && idx < getAchieveNum() ? &achievements_[idx] : nullptr;
    }
    AchieveTypeInfo* getBookInfo(int idx) { return idx >= 0 && idx < getBookNum() ? &books_[idx] : nullptr; }
    AchieveTypeInfo* getAchieveInfoByKind(int kind);
    AchieveTypeInfo* getBookInfoByKind(int kind);
    void openPanel(Node* parent);

private:
    std::vector<AchieveTypeInfo> achievements_, books_;
};
