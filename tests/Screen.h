#pragma once

#include <gtest/gtest.h>

#include <filesystem>
#include <functional>
#include <string>

#include "engine/base/Platform.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Scene.h"
#include "engine/scene/View.h"
#include "tests/SoundRecorder.h"

// A device without display, sound or network, whose clock only runs while frames are played.
class TestPlatform : public Platform {
public:
    int64_t milliseconds() const override { return now; }
    int64_t monotonicMicroseconds() const override { return now * 1000; }
    int networkType() const override { return network; }
    std::string writableFolder() const override { return folder; }
    void writeLog(std::string_view line) override;

    int64_t now = 1'700'000'000'000;
    int network = 2;
    std::string folder;
    std::string log;  // all lines so far
};

// A device with an empty writable folder, for tests that need no picture.
class Device : public testing::Test {
protected:
    void SetUp() override;
    void TearDown() override;

    TestPlatform device;
    SoundRecorder* sounds = nullptr;  // what would be heard
};

// A window nobody sees, in which a test plays as a person would. Nothing of the game runs here: see Stage for that.
class Screen : public Device {
protected:
    void SetUp() override;
    void TearDown() override;

    // Ends when the scene runs.
    Scene* show(Scene* scene);
    Scene* show(Node* content);  // in a scene of its own

    void frames(int count = 1);
    void play(float seconds);
    // False, and a failed test, when it does not come true within a minute of played time.
    bool playUntil(const std::function<bool()>& condition);

    // Points are window points: design units, origin bottom left.
    void tap(Point point);
    void tap(const Node* node);  // its middle; fails when it isn't on stage
    void drag(Point from, Point to, float seconds = 0.3f);
    void press(Point point);
    void moveTo(Point point);
    void release(Point point);
    void type(const std::string& text);

    Image picture();  // of the last frame
    Color4 pixel(Point point);
    void savePicture(const std::string& name);  // for a person to look at: in the folder PICTURES names, else nowhere

    // On an empty scene of each shape of screen: "9-16", "3-4" and "tall".
    void onEveryScreen(const std::function<void(const std::string& shape)>& look);
    void expectOnScreen(const Node* node);  // all of it

    View& view();
};
