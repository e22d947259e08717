#pragma once

#include <optional>

#include "Classes/app/GameApplication.h"
#include "bench/Measure.h"
#include "demo/play/PlayedDevice.h"
#include "demo/play/Playtester.h"
#include "demo/server/DemoServer.h"

class TableView;

// Gives the director a hidden window, in which frames are collected as ever but not painted.
void openWindow();

// The whole game on a new device, with the demo's content and server. It shows its logo; what can't be played ends the
// benchmark with an error.
class Game : public Playtester {
public:
    explicit Game(benchmark::State& state);
    ~Game() override;

    void showEmptyScene();
    // A new folder whose files go before the demo's.
    std::string addContentFolder();

    TableView* firstList();  // of those that are shown; ends the program without one
    int rowsInView();        // as many as it can show at once

    void savePicture(const std::string&) override {}
    void reportFailure(const std::string& line) override;

private:
    benchmark::State& state_;
    PlayedDevice device_;
    std::optional<DemoServer> server_;  // it reads the content's tables
    GameApplication application_;
};
