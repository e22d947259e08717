#include "tests/Screen.h"

#include <chrono>
#include <mutex>
#include <thread>

#include "engine/audio/ClickSounds.h"
#include "engine/io/Files.h"
#include "engine/io/Settings.h"
#include "engine/io/UserDefaults.h"
#include "engine/scene/Layer.h"

void TestPlatform::writeLog(std::string_view line) {
    static std::mutex mutex;  // workers log too
    std::lock_guard lock(mutex);
    log.append(line).append("\n");
}

// One window for the whole run: making a drawing context takes longer than most tests.
static View& sharedView() {
    static View* view = View::open({640, 1136, true, {}}).release();
    return *view;
}

View& Screen::view() { return sharedView(); }

void Device::SetUp() {
    device.folder = (std::filesystem::temp_directory_path() / "sprigalla-XXXXXX").string();
    if (!mkdtemp(device.folder.data())) FAIL() << "no temporary folder";
    device.folder += "/";
    setPlatform(&device);
    Files::get().setAssetFolder(DEMO_CONTENT);
    Settings::get().reload();
    Settings::get().set("pictures.plates", "");  // what is missing is missing
    UserDefaults::get().reload();
    auto recorder = std::make_unique<SoundRecorder>();
    sounds = recorder.get();
    Audio::get().setOutput(std::move(recorder));
    ClickSounds::get().clear();
    ClickSounds::get().setEnabled(true);
}

void Device::TearDown() {
    Files::get().reset();
    Settings::get().reload();
    setPlatform(nullptr);
    std::filesystem::remove_all(device.folder);
}

void Screen::SetUp() {
    Device::SetUp();
    sharedView().resize(640, 1136);
    sharedView().setDesignResolution(640, 1136);
    director().setView(&sharedView());
}

void Screen::TearDown() {
    sharedView().touchCancelled(0);  // perhaps still down
    sharedView().deliverInput();
    destroyDirector();
    FrameCache::get().removeAll();
    TextureCache::get().removeAll();
    Device::TearDown();
}

Scene* Screen::show(Scene* scene) {
    director().replaceScene(scene);
    frames();
    return scene;
}

Scene* Screen::show(Node* content) {
    auto* scene = Scene::create();
    scene->addChild(content);
    return show(scene);
}

void Screen::frames(int count) {
    for (int i = 0; i < count; ++i) {
        device.now += 16;
        director().runFrame(1 / 60.f);
    }
}

void Screen::play(float seconds) { frames(static_cast<int>(seconds * 60 + 0.5f)); }

bool Screen::playUntil(const std::function<bool()>& condition) {
    using Clock = std::chrono::steady_clock;
    auto deadline = Clock::now() + std::chrono::seconds(10);
    for (int i = 0; i < 3600 || Clock::now() < deadline; ++i) {
        if (condition()) return true;
        frames();
        if (i >= 60) std::this_thread::sleep_for(std::chrono::milliseconds(1));  // workers and servers take real time
    }
    ADD_FAILURE() << "a minute has passed";
    return false;
}

void Screen::press(Point point) {
    view().touchBegan(0, director().toView(point));
    frames();
}
void Screen::moveTo(Point point) {
    view().touchMoved(0, director().toView(point));
    frames();
}
void Screen::release(Point point) {
    view().touchEnded(0, director().toView(point));
    frames();
}

void Screen::tap(Point point) {
    press(point);
    release(point);
}

void Screen::tap(const Node* node) {
    ASSERT_TRUE(node && node->isShown()) << "nothing to tap";
    tap(node->getWorldBoundingBox().middle());
}

void Screen::drag(Point from, Point to, float seconds) {
    press(from);
    int steps = std::max(2, static_cast<int>(seconds * 60));
    for (int i = 1; i <= steps; ++i) moveTo(from + (to - from) * (static_cast<float>(i) / static_cast<float>(steps)));
    release(to);
}

void Screen::type(const std::string& text) {
    view().typeText(text);
    frames();
}

Image Screen::picture() { return view().readPicture(); }

Color4 Screen::pixel(Point point) {
    Image image = picture();
    Point place = view().toPixels(point);
    int x = static_cast<int>(place.x), y = static_cast<int>(place.y);
    if (x < 0 || y < 0 || x >= image.width || y >= image.height) return {0, 0, 0, 0};
    const uint8_t* p = &image.pixels[4 * (static_cast<std::size_t>(y) * image.width + x)];
    return {p[0], p[1], p[2], p[3]};
}

void Screen::savePicture(const std::string& name) {
    if (const char* folder = std::getenv("PICTURES")) picture().savePng(std::string(folder) + "/" + name + ".png");
}

void Screen::onEveryScreen(const std::function<void(const std::string& shape)>& look) {
    for (auto [shape, width, height] : {std::tuple("9-16", 640, 1136), {"3-4", 768, 1024}, {"tall", 540, 1170}}) {
        view().resize(width, height);
        show(Scene::create())->addChild(ColorLayer::create({214, 226, 235, 255}));
        look(shape);
    }
}

void Screen::expectOnScreen(const Node* node) {
    ASSERT_TRUE(node);
    Rect screen(director().getVisibleOrigin(), director().getVisibleSize()), box = node->getWorldBoundingBox();
    EXPECT_GE(box.left(), screen.left());
    EXPECT_GE(box.bottom(), screen.bottom());
    EXPECT_LE(box.right(), screen.right());
    EXPECT_LE(box.top(), screen.top());
}
