#pragma once

class titleManager {
public:
    static titleManager* getInstance();
    static void destoryInstance();

    void getExistTitleFromServer(int id);
    void addNewExistTitle(int id, int value);
    void setGotTitleFlag();
    void mainSceneShowNewTitile();  // the titles won since the hub was shown last
};
