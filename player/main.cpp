#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <iostream>
#include <optional>
#include <stdexcept>
#include <string>
#include <thread>

#include "Classes/app/GameApplication.h"
#include "demo/server/DemoServer.h"
#include "demo/server/UpdateServer.h"
#include "engine/io/Files.h"
#include "engine/io/Settings.h"
#include "engine/scene/Director.h"
#include "engine/scene/View.h"
#include "player/Tour.h"
#include "tools/PackageWriter.h"

namespace {

constexpr const char* kHelp =
    "./play [options]\n"
    "  --size SIZE        the window: 9:16 (640x1136), 3:4 (768x1024), tall (540x1170), or WIDTHxHEIGHT\n"
    "  --tour FOLDER      play by itself, without a window, and write pictures\n"
    "  --layout NAME      show one layout file of the content\n"
    "  --content FOLDER   another game's scripts, tables and pictures\n"
    "  --set NAME=VALUE   override a line of the content's settings.conf\n"
    "  --no-server        don't start the demo server\n"
    "Without a display it plays the tour into the folder \"pictures\".\n";

struct Options {
    int width = 640, height = 1136;
    std::string tour, layout, content = "build/play/demo/content";
    bool server = true;
};

bool readSize(const std::string& text, Options& options) {
    if (text == "9:16") return options.width = 640, options.height = 1136, true;
    if (text == "3:4") return options.width = 768, options.height = 1024, true;
    if (text == "tall") return options.width = 540, options.height = 1170, true;
    return std::sscanf(text.c_str(), "%dx%d", &options.width, &options.height) == 2 && options.width > 0 &&
           options.height > 0;
}

bool readOptions(int count, char** words, Options& options) {
    for (int i = 1; i < count; ++i) {
        std::string name = words[i];
        if (name == "--no-server") {
            options.server = false;
            continue;
        }
        if (i + 1 == count) return false;
        std::string value = words[++i];
        if (name == "--tour")
            options.tour = value;
        else if (name == "--layout")
            options.layout = value;
        else if (name == "--content")
            options.content = value;
        else if (name == "--size" && readSize(value, options))
            continue;
        else if (auto equals = value.find('='); name == "--set" && equals != std::string::npos)
            Settings::get().set(value.substr(0, equals), value.substr(equals + 1));
        else
            return false;
    }
    return true;
}

bool hasDisplay() { return std::getenv("DISPLAY") || std::getenv("WAYLAND_DISPLAY"); }

void playInWindow(View& view) {
    using Clock = std::chrono::steady_clock;
    for (auto last = Clock::now(); !view.isClosed();) {
        auto now = Clock::now();
        view.poll();
        director().runFrame(std::chrono::duration<float>(now - last).count());
        last = now;
        view.present();
        std::this_thread::sleep_until(now + std::chrono::duration<double>(director().getAnimationInterval()));
    }
}

// What a first start downloads, slowly enough to be seen.
void offerNews(UpdateServer& updates) {
    PackageWriter package;
    std::string news;
    for (uint32_t i = 1; news.size() < 3 << 20; i = i * 1'664'525 + 1'013'904'223) news += static_cast<char>(i >> 24);
    package.add("news.bin", news);
    updates.offer("1.0.1", "news.zpk", UpdateServer::Answer{.body = package.finish(), .bytesPerSecond = 2 << 20});
}

// A tour begins with nothing stored, so that it always leads the same way. Its device goes with it.
struct NewDevice {
    std::string folder = (std::filesystem::temp_directory_path() / "sprigalla-XXXXXX").string();
    NewDevice() {
        if (!mkdtemp(folder.data())) throw std::runtime_error("no temporary folder");
        setenv("XDG_DATA_HOME", folder.c_str(), 1);
    }
    ~NewDevice() {
        std::error_code ignored;
        std::filesystem::remove_all(folder, ignored);
    }
};

}  // namespace

int main(int count, char** words) {
    Options options;
    if (!readOptions(count, words, options)) {
        std::cout << kHelp;
        return count == 2 && std::string(words[1]) == "--help" ? 0 : 2;
    }
    if (options.tour.empty() && !hasDisplay()) options.tour = "pictures";
    bool hidden = !options.tour.empty();

    Files::get().setAssetFolder(options.content);
    auto view = View::open({options.width, options.height, hidden, "Sprigalla"});
    if (!view) return 1;
    director().setView(view.get());

    std::optional<NewDevice> device;
    if (hidden) device.emplace();
    std::unique_ptr<DemoServer> server;
    std::unique_ptr<UpdateServer> updates;
    if (options.server && options.layout.empty()) {
        server = std::make_unique<DemoServer>();
        Settings::get().set("login.host", server->getHost());
        Settings::get().set("login.port", std::to_string(server->getPort()));
        updates = std::make_unique<UpdateServer>();
        offerNews(*updates);
        Settings::get().set("update.address", updates->getAddress());
    }
    GameApplication game;
    view->setApplication(&game);
    if (!options.layout.empty())
        showLayout(options.layout);
    else if (!game.applicationDidFinishLaunching())
        return 1;

    bool fine = true;
    if (hidden)
        fine = playTour(*view, options.tour, options.layout);
    else
        playInWindow(*view);
    destroyDirector();
    return fine ? 0 : 1;
}
