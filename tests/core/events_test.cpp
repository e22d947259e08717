// The event bus.
#include <gmock/gmock.h>

#include <thread>

#include "Classes/core/player/Changes.h"
#include "engine/scene/Touch.h"
#include "tests/fixtures/Player.h"

using testing::ElementsAre;
using testing::IsEmpty;

static std::vector<std::string> heard;

class Listener : public Object {
public:
    explicit Listener(std::string name) : name(std::move(name)) {}
    void hear(Object* object) {
        auto* text = dynamic_cast<String*>(object);
        heard.push_back(name + (text ? ":" + text->value : ""));
        if (then) then();
    }
    std::string name;
    std::function<void()> then;
};

class EventsTest : public Player {
protected:
    void SetUp() override {
        Player::SetUp();
        heard.clear();
    }
    void add(Listener* listener, const char* event = "E", Object* param = nullptr) {
        bus().addEventListener(method(listener, &Listener::hear), event, param);
    }
    GameEventListener& bus() { return *GameEventListener::getInstance(); }

    Ref<Listener> a = make<Listener>("a"), b = make<Listener>("b"), c = make<Listener>("c");
};

TEST_F(EventsTest, ReachTheirListenersInOrder) {
    add(a);
    add(b);
    add(c, "other");
    add(a);
    bus().dispatcherEvent("E");
    bus().dispatcherEvent("nobody");
    EXPECT_THAT(heard, ElementsAre("a", "b"));
}

TEST_F(EventsTest, AParameterPicksEventsAndStandsInForTheObject) {
    Ref<String> x = String::create("x"), y = String::create("y");
    add(a, "E", x);
    add(b);
    bus().dispatcherEvent("E", x);
    bus().dispatcherEvent("E", y);
    bus().dispatcherEvent("E");
    EXPECT_THAT(heard, ElementsAre("a:x", "b:x", "b:y", "a:x", "b"));
}

TEST_F(EventsTest, ListenersComeAndGoDuringADelivery) {
    add(a);
    add(b);
    a->then = [&] {
        bus().removeEventListener(a, "E");
        bus().removeObjectAllEventListener(b);
        for (int i = 0; i < 100; ++i) add(make<Listener>("late"), "E");
        add(c);
    };
    bus().dispatcherEvent("E");
    EXPECT_THAT(heard, ElementsAre("a"));
    drainReleasePool();  // the hundred are gone
    heard.clear();
    bus().dispatcherEvent("E");
    EXPECT_THAT(heard, ElementsAre("c"));
}

TEST_F(EventsTest, ChangesOfThePlayerAreToldOnceAndNeverUnderAFinger) {
    add(a, kPlayerChanged);
    me().setMoney(5);
    commonDataManager::getInstance()->setCommonData(7, 1);
    EXPECT_THAT(heard, IsEmpty());
    director().runFrame(0);
    EXPECT_THAT(heard, ElementsAre("a"));
    director().runFrame(0);
    EXPECT_THAT(heard, ElementsAre("a"));

    struct Finger : Object, TouchDelegate {
        bool ccTouchBegan(Touch*) override { return true; }
    };
    const Ref<Finger> finger = make<Finger>();
    auto& touches = director().getTouchDispatcher();
    touches.addTargeted(finger, 0, true);
    const Ref<Touch> touch = make<Touch>(1, Point(10, 10));
    touches.dispatch(TouchDispatcher::Phase::Began, {touch});
    commonDataManager::getInstance()->setCommonData(7, 2);
    for (int i = 0; i < 3; ++i) director().runFrame(0);
    EXPECT_THAT(heard, ElementsAre("a")) << "the tap would be lost";
    touches.dispatch(TouchDispatcher::Phase::Ended, {touch});
    director().runFrame(0);
    EXPECT_THAT(heard, ElementsAre("a", "a"));
    touches.remove(finger);
}

TEST_F(EventsTest, OneEventInsideAnother) {
    add(a);
    add(b);
    add(c, "inner");
    a->then = [&] {
        a->then = nullptr;
        bus().dispatcherEvent("inner");
        bus().dispatcherEvent("E");
        bus().removeEventListener(b, "E");
    };
    bus().dispatcherEvent("E");
    EXPECT_THAT(heard, ElementsAre("a", "c", "a", "b"));
    EXPECT_FALSE(bus().checkMonitorExist(b, "E"));
}

TEST_F(EventsTest, PostedOnesWaitForTheFrame) {
    add(a);
    add(b, "F");
    std::thread worker([&] {
        for (std::string name : {"E", "F", "E"}) bus().postNotification(name);
    });
    worker.join();
    bus().postNotification("E", String::create("kept"));
    drainReleasePool();
    EXPECT_THAT(heard, IsEmpty());
    b->then = [&] { bus().postNotification("E", String::create("more")); };
    bus().dispatcherEvents();
    EXPECT_THAT(heard, ElementsAre("a", "b", "a", "a:kept", "a:more"));
    heard.clear();
    runMainThreadJobs();
    EXPECT_THAT(heard, IsEmpty()) << "each once";
    bus().postNotification("E");
    runMainThreadJobs();  // a frame begins
    EXPECT_THAT(heard, ElementsAre("a"));
}

TEST_F(EventsTest, ScriptsHearTheName) {
    auto& scripts = ScriptEngine::get();
    scripts.runString("emgr = {heard = ''} function emgr:dispatch(name) self.heard = self.heard .. name .. ';' end");
    bus().dispatcherEvent("ITEM_CHANGED");
    bus().dispatcherEvent("\") error(\"");
    scripts.runString("heard = emgr.heard");
    EXPECT_EQ(dynamic_cast<String*>(scripts.getGlobal("heard").get())->value, "ITEM_CHANGED;\") error(\";");
}
