#include "demo/play/Playtester.h"

#include <algorithm>
#include <chrono>
#include <optional>
#include <thread>

#include "demo/play/PlayedDevice.h"
#include "demo/play/Sight.h"
#include "demo/server/DemoServer.h"
#include "engine/base/Format.h"
#include "engine/draw/PictureWorker.h"
#include "engine/scene/Scene.h"
#include "engine/scene/View.h"
#include "engine/ui/TableView.h"

namespace {

constexpr int kFramesPerSecond = 60;

View& view() { return *director().getView(); }

TableView* listOnTop(const Node* within) {
    TableView* last = nullptr;
    for (Node* node : sight::shown(within))
        if (auto* list = dynamic_cast<TableView*>(node)) last = list;
    return last;
}

}  // namespace

void Playtester::playOn(PlayedDevice* device, DemoServer* server) {
    device_ = device;
    server_ = server;
    playerChosen_ = false;
}

void Playtester::fail(const std::string& why) {
    ++failures_;
    reportFailure(why + "\non the screen: " + sight::describe());
}

// --- Time

void Playtester::letServerAnswer() {
    if (server_ && waitsForServer_) server_->catchUp();
}

void Playtester::frames(int count, float seconds) {
    for (int i = 0; i < count; ++i) {
        std::optional<DemoServer::Player> locked;  // keeps the server's thread from acting in the middle of a frame
        if (server_ && waitsForServer_) {
            locked = server_->player();
            letServerAnswer();
            waitForPictureWorker();
        }
        if (device_) device_->now += static_cast<int64_t>(1000 * seconds);
        noteToast();
        director().runFrame(seconds);
    }
    letServerAnswer();
}

void Playtester::play(float seconds) { frames(static_cast<int>(seconds * kFramesPerSecond + 0.5f)); }

bool Playtester::playUntil(const std::function<bool()>& condition, std::string_view what) {
    using Clock = std::chrono::steady_clock;
    auto deadline = Clock::now() + std::chrono::seconds(10);
    for (int i = 0; i < 60 * kFramesPerSecond || Clock::now() < deadline; ++i) {
        if (condition()) return true;
        if (failures_ && i > 5 * kFramesPerSecond) break;  // after one failure the others needn't take as long
        frames();
        if (i >= kFramesPerSecond) std::this_thread::sleep_for(std::chrono::milliseconds(1));  // workers take real time
    }
    fail(format("waited in vain for %s", what));
    return false;
}

// --- Looking

Node* Playtester::find(std::string_view what) const { return sight::find(what); }

Node* Playtester::find(const Node* within, std::string_view what) const {
    return within ? sight::find(what, within) : nullptr;
}

Node* Playtester::waitFor(std::string_view what) {
    return playUntil([&] { return find(what) != nullptr; }, format("\"%s\"", what)) ? find(what) : nullptr;
}

bool Playtester::waitUntilGone(std::string_view what) {
    return playUntil([&] { return !find(what); }, format("\"%s\" to go", what));
}

Node* Playtester::row(int index, const Node* within) {
    TableView* list = listOnTop(within);
    if (list && !list->cellAtIndex(index)) list->scrollViewByIndex(index, {});
    Node* cell = list ? list->cellAtIndex(index) : nullptr;
    if (!cell) fail(list ? format("the list has no row %d", index) : "there is no list");
    return cell;
}

int Playtester::rowCount(const Node* within) const {
    const TableView* list = listOnTop(within);
    return list ? list->getCellCount() : 0;
}

std::string Playtester::texts(const Node* node) const { return sight::texts(node); }

const std::string& Playtester::lastToast() {
    noteToast();
    return toast_;
}

// --- Hands

void Playtester::press(Point point) {
    view().touchBegan(0, director().toView(point));
    frames();
}

void Playtester::moveTo(Point point) {
    view().touchMoved(0, director().toView(point));
    frames();
}

void Playtester::release(Point point) {
    view().touchEnded(0, director().toView(point));
    frames();
}

void Playtester::tap(Point point) {
    press(point);
    release(point);
}

Point Playtester::reach(const Node* node) {
    Point middle = node->getWorldBoundingBox().middle();
    for (Node* parent = node->getParent(); parent; parent = parent->getParent()) {
        auto* list = dynamic_cast<ScrollView*>(parent);
        if (!list || list->getViewRect().contains(middle)) continue;
        Point before = list->getContentOffset();
        Point way = list->toNode(list->getViewRect().middle()) - list->toNode(middle);
        list->setContentOffset(list->clampOffset(before + way));
        middle = list->toWorld(list->toNode(middle) + list->getContentOffset() - before);
        break;
    }
    return middle;
}

void Playtester::tap(const Node* node) {
    if (!node || !node->isShown()) return fail("nothing to tap");
    tap(reach(node));
}

void Playtester::tap(std::string_view what) {
    if (waitFor(what)) tap(sight::findToTap(what));
}

void Playtester::tap(const Node* within, std::string_view what) {
    Node* node = within ? sight::findToTap(what, within) : nullptr;
    if (!node) return fail(format("no \"%s\" to tap among: %s", what, within ? sight::describe(within) : "nothing"));
    tap(node);
}

void Playtester::tapOutside() { tap(view().getVisibleRect().origin + Point(2, 2)); }

void Playtester::goBack() {
    const auto isPopup = [](const Node* node) {
        const auto* layer = dynamic_cast<const Layer*>(node);
        return layer && layer->isModal();
    };
    // Not every way out is a button.
    for (const auto& nodes : {sight::uncoveredControls(), sight::uncovered()})
        if (auto out = std::find_if(nodes.rbegin(), nodes.rend(), sight::leadsOut); out != nodes.rend())
            return tap(*out);
    if (std::ranges::any_of(sight::shown(), isPopup)) tapOutside();
}

void Playtester::hold(Point point, float seconds) {
    press(point);
    play(seconds);
    release(point);
}

void Playtester::drag(Point from, Point to, float seconds) {
    press(from);
    int steps = std::max(2, static_cast<int>(seconds * kFramesPerSecond));
    for (int i = 1; i <= steps; ++i) moveTo(from + (to - from) * (static_cast<float>(i) / static_cast<float>(steps)));
    release(to);
}

void Playtester::type(const std::string& text) {
    view().typeText(text);
    frames();
}

void Playtester::pressReturn() {
    view().typeReturn();
    frames();
}
