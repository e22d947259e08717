#pragma once

class BossManager {
public:
    static void destoryInstance();
};
