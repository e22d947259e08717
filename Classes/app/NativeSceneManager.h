#pragma once

// The ways from native screens to the scripts, which own the flow of scenes.
class NativeSceneManager {
public:
    static void upDataDig();  // the digs left in the town have changed
    static void updataActivityPoint(bool shown);
};
