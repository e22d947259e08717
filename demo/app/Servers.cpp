// The demo in an app, where no desktop program starts its servers: the scripts do.
#include "demo/play/News.h"
#include "demo/server/DemoServer.h"
#include "demo/server/PublisherServer.h"
#include "demo/server/UpdateServer.h"
#include "engine/io/Settings.h"
#include "engine/script/Binder.h"

namespace {

struct Servers {
    Servers() { offerNews(updates, 3 << 20, 1.5f); }

    void tellSettings() const {
        Settings& settings = Settings::get();
        settings.set("login.host", game.getHost());
        settings.set("login.port", std::to_string(game.getPort()));
        settings.set("update.address", updates.getAddress());
        publisher.tellSettings();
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
