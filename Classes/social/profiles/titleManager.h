#pragma once

#include <string>

class titleManager {
public:
    static titleManager* getInstance();
    static void destoryInstance();

    bool isTitleExist(int /*titleId*/) const { return true; }
    std::string getTitlePicture(int titleId) const;  // "" for an id that the table lacks
    bool isTitleSpriteExist(int titleId) const;

    void getExistTitleFromServer(int id);
    void addNewExistTitle(int id, int value);
    void setGotTitleFlag();
    void mainSceneShowNewTitile();  // the titles won since the hub was shown last
};
