#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/core/CSingleton.h"
#include "Classes/core/player/Changes.h"

// A row of "table/titleinfo.xml".
struct STR_TITLE_INFO {
    int id = 0;
    std::string type;
    int source = 0;     // titleManager::Source
    int srcTarget = 0;  // the VIP level, achievement or collection
    int targetLVL = 0;
    int time = 0;
    std::string name, des, descri, pic;
};

struct STR_EXIST_TITLE {
    int id = 0;
    int expires = 0;  // by the server's clock; 0: never
};

// The titles that there are, and those that the player owns. An id that the table lacks answers "", 0 or null.
class titleManager : public CSingleton<titleManager> {
public:
    static constexpr int kNoTitle = 1;
    static constexpr const char* kNoPicture = "ui/commonUI/commonUI_touming.png";
    enum Source { kVip = 1, kAchievement, kCollection, kDailyTasks };

    titleManager() { readNickNameXML(); }
    void readNickNameXML();
    int getTitleNum() const { return static_cast<int>(titles_.size()); }
    std::vector<int> getTitleId() const;
    const STR_TITLE_INFO* getTitleInfoById(int titleId) const;
    std::string getTitleNameById(int titleId) const { return row(titleId).name; }
    std::string getTitleDesById(int titleId) const { return row(titleId).des; }
    std::string getTitleDescriById(int titleId) const { return row(titleId).descri; }
    int getTitleSourceById(int titleId) const { return row(titleId).source; }
    int getSrcTargetById(int titleId) const { return row(titleId).srcTarget; }
    std::vector<int> getTitleTypeById(int titleId) const;
    std::string getTitleAchieveWay(int titleId) const;  // in words
    bool isTitleExist(int /*titleId*/) const { return true; }
    std::string getTitlePicture(int titleId) const;
    bool isTitleSpriteExist(int titleId) const;

    // ---- Owned ones
    void getExistTitleFromServer(int /*unused*/);  // once a login
    void addNewExistTitle(STR_EXIST_TITLE title);  // after the first list it is news
    bool gethasGotExistTitleFromServer() const { return hasGotExistTitleFromServer; }
    void sethasGotExistTitleFromServer(bool got) { hasGotExistTitleFromServer = got; }
    void setGotTitleFlag() {
        hasGotExistTitleFromServer = true;
        playerChanged();
    }
    const STR_EXIST_TITLE* getExistTitleInfoById(int titleId) const;
    bool isHaveTitle(int titleId) const { return getExistTitleInfoById(titleId); }
    int getExistTitleLastTimes(int titleId) const;
    bool isTitleTimeOut(int titleId) const;  // or not owned
    void removeExistTitle(int titleId);
    void cleanExistTitleWithTimeOut();
    std::vector<int> getExistTitleId();  // drops the expired ones
    void mainSceneShowNewTitile();       // the titles won since the hub was shown last

private:
    const STR_TITLE_INFO& row(int titleId) const;

    std::map<int, STR_TITLE_INFO> titles_;
    std::vector<STR_EXIST_TITLE> owned_, news_;
    bool hasGotExistTitleFromServer = false;
};

// Shows a title on a card, and leads to where it is earned.
class titleGetTips : public CSingleton<titleGetTips> {
public:
    void showTitle(int titleId, bool /*owned*/);
    void jumpTo();

private:
    int titleId_ = 0;
};
