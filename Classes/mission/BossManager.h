#pragma once

// Boss missions are rows of the mission table like any other: there is nothing to keep for them, or to free.
class BossManager {
public:
    static void destoryInstance() {}
};
