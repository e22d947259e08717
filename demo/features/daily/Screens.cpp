#include "demo/play/Screens.h"

#include "Classes/core/player/Counters.h"
#include "demo/play/Playtester.h"
#include "demo/server/DemoServer.h"
#include "demo/server/People.h"
#include "demo/server/PlayerState.h"

namespace {

void openCoupleTasks(Playtester& tester) {
    if (!tester.getServer()->player()->partner()) {
        tester.getServer()->setData(counter::kPartner, people().front().id);
        tester.settle();
    }
    tester.tap("mainUI_dailyIcon");
    tester.settle();
    tester.tap("情侣");
}

const Screens screens{
    {"daily-tasks", "tap mainUI_dailyIcon"},
    {"couple-tasks", openCoupleTasks},
};

}  // namespace
