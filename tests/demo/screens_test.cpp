// Every screen of the list, and every tour.
#include "demo/play/Screens.h"

#include <algorithm>
#include <set>

#include "Classes/room/virtualHelloWorld.h"
#include "Classes/ui/widgets/CEffectMenu.h"
#include "demo/play/Sight.h"
#include "demo/play/Tour.h"
#include "tests/fixtures/EveryScreen.h"

namespace {

class AScreen : public EveryScreen {
protected:
    // What it adds to what is shown, in the order of drawing.
    std::vector<Weak<Node>> openAndCompare(const ScreenEntry& entry) {
        std::set<unsigned> before;
        for (const Node* node : sight::shown()) before.insert(node->getId());
        entry.open(*this);
        settle();
        std::vector<Weak<Node>> added;
        for (Node* node : sight::shown())
            if (!before.contains(node->getId()) && !isSpark(node, before)) added.emplace_back(node);
        return added;
    }

    // A menu leaves its effect in the item that was tapped.
    static bool isSpark(const Node* node, const std::set<unsigned>& before) {
        while (node->getParent() && !before.contains(node->getId())) node = node->getParent();
        return dynamic_cast<const CEffectMenu*>(node->getParent());
    }

    // Where the player can drag it into view.
    static bool isInRoom(const Node* node) {
        return node && (dynamic_cast<const virtualHelloWorld*>(node) || isInRoom(node->getParent()));
    }

    void expectControlsOnScreen(const std::vector<Weak<Node>>& nodes) {
        auto isOnScreen = [this](const Node* node) {
            return view().getVisibleRect().contains(node->getWorldBoundingBox().middle());
        };
        auto controls = sight::controls();
        for (const Node* node : nodes) {
            if (!std::ranges::count(controls, node) || sight::isInList(node) || isInRoom(node)) continue;
            // Of a drawer it is enough to see the handle.
            EXPECT_TRUE(isOnScreen(node) || std::ranges::any_of(sight::controls(node), isOnScreen))
                << sight::nameOf(node) << " lies beyond the edge";
        }
    }

    void close(const ScreenEntry& entry, const std::vector<Weak<Node>>& nodes) {
        if (entry.stays) return director().replaceScene(Scene::create());
        if (entry.close) return entry.close(*this);
        auto controls = sight::controls();
        for (auto node = nodes.rbegin(); node != nodes.rend(); ++node)
            if (std::ranges::count(controls, node->get()) && sight::leadsOut(*node)) return tap(node->get());
        tapOutside();
    }
};

// The evening has a test of its own.
std::vector<Tour> toursOfFeatures() {
    auto tours = Tour::all();
    std::erase_if(tours, [](const Tour& tour) { return tour.name == "evening"; });
    return tours;
}

class EveryTour : public Stage, public testing::WithParamInterface<Tour> {
protected:
    void savePicture(const std::string& name) override { Stage::savePicture(GetParam().name + "-" + name); }
};

}  // namespace

void PrintTo(const Tour& tour, std::ostream* out) { *out << tour.name; }

TEST_P(AScreen, OpensOnEveryShapeAndClosesWithoutATrace) {
    const ScreenEntry& entry = *Screens::find(GetParam());
    for (const ScreenShape& shape : kScreenShapes) {
        SCOPED_TRACE(shape.name);
        view().resize(shape.width, shape.height);
        if (&shape != kScreenShapes) startOnANewDevice();
        playAs(entry.player);
        enterGame();
        unsigned firstNew = Node::create()->getId();
        auto added = openAndCompare(entry);
        savePicture(entry.name + "-" + shape.name);
        const Scene* scene = director().getRunningScene();
        for (const auto& node : scene->getChildren())
            EXPECT_GT(node->getId(), scene->getId()) << "see Scene.h: " << sight::nameOf(node.get());
        ASSERT_FALSE(added.empty()) << "nothing has opened";
        expectControlsOnScreen(added);

        close(entry, added);
        settle();
        // What was only hidden before may be hidden again.
        auto isTrace = [&](const Node* node) { return node && (node->getId() > firstNew || node->isShown()); };
        auto left = [&] { return std::ranges::find_if(added, isTrace); };
        for (int tenths = 0; tenths < 100 && left() != added.end(); ++tenths) play(0.1f);
        if (left() != added.end())
            fail(sight::nameOf(*left()) + ((*left())->isRunning() ? " is still on stage" : " is never freed"));
        if (HasFailure()) return;
    }
}
INSTANTIATE_TEST_SUITE_P(, AScreen, EveryScreen::names(), EveryScreen::testName);

TEST_P(EveryTour, LeadsToItsEnd) {
    GetParam().play(*this);
    const std::size_t missing = device.log.find("no sound music/");
    EXPECT_EQ(missing, std::string::npos) << device.log.substr(std::min(missing, device.log.size()), 60);
}
INSTANTIATE_TEST_SUITE_P(, EveryTour, testing::ValuesIn(toursOfFeatures()),
                         [](const auto& info) { return asTestName(info.param.name); });
