#include "demo/play/Screens.h"

#include "demo/play/News.h"
#include "demo/play/Playtester.h"
#include "demo/server/UpdateServer.h"
#include "engine/io/Settings.h"

namespace {

void showDownload(Playtester& tester) {
    static UpdateServer updates;
    if (Settings::get().text("update.address") != updates.getAddress()) offerNews(updates, 128 << 10, 30);
    Settings::get().set("update.address", updates.getAddress());
    tester.runScript("smgr:showScene('Update')");
    tester.waitFor("CPanelProgress");
}

const Screens screens{
    {.name = "update", .open = showDownload, .player = "new", .stays = true},
    {.name = "login", .open = [](Playtester& tester) { tester.enterGame(); }, .player = "new", .stays = true},
    {.name = "create-role", .open = "tap loginUI_createC2", .player = "new"},
};

}  // namespace
