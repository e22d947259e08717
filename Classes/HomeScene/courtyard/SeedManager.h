#pragma once

class SeedManager {
public:
    static SeedManager* getInstance();
    void getCommonDataFromServer();
};
