// The demo in an app, where no desktop program starts its servers: the scripts do.
#include "demo/play/News.h"
#include "demo/server/DemoServer.h"
#include "demo/server/PublisherServer.h"
#include "demo/server/UpdateServer.h"
#include "engine/io/Settings.h"
#include "engine/script/Binder.h"

namespace {

struct Servers {
    Servers() { offerNews(updates); }

    void tellSettings() const {
        game.tellSettings();
        publisher.tellSettings();
        Settings::get().set("update.address", updates.getAddress());
    }

    DemoServer game;
    UpdateServer updates;
    PublisherServer publisher;
};

}  // namespace

BIND(demo) {
    module.function<[] {
        static const Servers servers;  // until the process ends
        servers.tellSettings();
    }>("startServers");
}
