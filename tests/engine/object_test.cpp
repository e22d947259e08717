#include <gtest/gtest.h>

#include "engine/base/Geometry.h"
#include "engine/base/Method.h"
#include "engine/base/Values.h"

namespace {

struct Mourned : Object {
    explicit Mourned(std::function<void(Mourned*)> last) : last(std::move(last)) {}
    ~Mourned() override { last(this); }
    std::function<void(Mourned*)> last;
};

struct Listener : Object {
    int heard = 0;
    void hear(int value) { heard += value; }
    void hearNothing() { ++heard; }
    void leave(int) {
        release();
        heard = -1;  // still there
    }
};

struct Picky : Object {
    bool init() override { return false; }
};

}  // namespace

TEST(ObjectTest, LivesUntilTheFrameEndsUnlessSomebodyKeepsIt) {
    Weak<Integer> loose = Integer::create(1);
    Ref<Integer> kept = Integer::create(2);
    Weak<Integer> alsoKept = kept;
    EXPECT_TRUE(loose);
    drainReleasePool();
    EXPECT_FALSE(loose);
    EXPECT_EQ(kept->getRetainCount(), 1);
    kept = nullptr;
    EXPECT_FALSE(alsoKept);
    EXPECT_EQ(make<Picky>(), nullptr);
}

TEST(ObjectTest, MayBeDeletedOutrightWhileItWaitsInThePool) {
    auto* single = Integer::create(1);
    Weak<Integer> seen = single;
    delete single;
    EXPECT_FALSE(seen);
    drainReleasePool();

    // Also by one that dies just before it.
    auto* first = make<Mourned>([&](Mourned*) { delete single; });
    single = Integer::create(2);
    EXPECT_EQ(first->getRetainCount(), 1);
    drainReleasePool();
}

TEST(ObjectTest, ADyingObjectCannotBeFoundOrKilledAgain) {
    Weak<Mourned> seen;
    int deaths = 0;
    {
        Ref<Mourned> object = make<Mourned>([&](Mourned* self) {
            ++deaths;
            EXPECT_FALSE(seen);
            Ref<Mourned> grasp = self;
            self->retain();
            self->autorelease();
        });
        seen = object;
        drainReleasePool();
    }
    drainReleasePool();
    EXPECT_EQ(deaths, 1);
}

TEST(ObjectTest, ACopyIsAnObjectOfItsOwn) {
    Ref<Integer> one = Integer::create(1);
    one->retain();
    one->setScriptValue(true);
    Integer two = *one;
    EXPECT_EQ(two.getRetainCount(), 1);
    EXPECT_NE(two.getId(), one->getId());
    EXPECT_FALSE(two.hasScriptValue());
    two = *one;
    EXPECT_EQ(two.getRetainCount(), 1);
    one->setScriptValue(false);
    one->release();
    drainReleasePool();
}

TEST(MethodTest, CallsWithAsManyArgumentsAsTheHandlerTakes) {
    Ref<Listener> listener = make<Listener>();
    Method<int, const char*> callback = method(listener.get(), &Listener::hear);
    callback(5, "");
    callback = method(listener.get(), &Listener::hearNothing);
    callback(7, "");
    EXPECT_EQ(listener->heard, 6);
    int seen = 0;
    callback = [&](int value) { seen = value; };
    callback(3, "");
    EXPECT_EQ(seen, 3);
    drainReleasePool();
}

TEST(MethodTest, IsForgottenWithItsTargetWhichLivesThroughTheCall) {
    auto* listener = new Listener;
    Method<int> hear = method(listener, &Listener::hear), leave = method(listener, &Listener::leave);
    EXPECT_EQ(hear, Method<int>(method(listener, &Listener::hear)));
    EXPECT_FALSE(hear == leave);
    leave(0);
    EXPECT_FALSE(hear);
    hear(1);
}

TEST(ArrayTest, MayChangeWhileItIsWalkedAndWhenItsObjectsDie) {
    Ref<Array> array = Array::create();
    for (int i = 0; i < 4; ++i) array->add(Integer::create(i));
    for (auto& number : array->all<Integer>())
        if (number->value % 2) array->remove(number);
    EXPECT_EQ(array->count(), 2);
    EXPECT_EQ(array->at<Integer>(1)->value, 2);
    EXPECT_EQ(array->at(2), nullptr);
    EXPECT_EQ(array->at<String>(0), nullptr);

    array->insert(make<Mourned>([&](Mourned*) { array->removeAll(); }), 0);
    drainReleasePool();
    array->removeAt(0);
    EXPECT_EQ(array->count(), 0);
}

TEST(DictionaryTest, KeepsTheOrderOfItsKeys) {
    Ref<Dictionary> dictionary = Dictionary::create();
    dictionary->set("z", Integer::create(1));
    dictionary->set(10, Integer::create(2));
    dictionary->set("a", Integer::create(3));
    dictionary->set("z", Integer::create(4));
    EXPECT_EQ(dictionary->keys(), (std::vector<std::string>{"z", "10", "a"}));
    dictionary->remove("z");
    EXPECT_EQ(dictionary->get<Integer>("a")->value, 3);
    EXPECT_EQ(dictionary->get<Integer>(10)->value, 2);
    EXPECT_EQ(dictionary->get("z"), nullptr);
    drainReleasePool();
}

TEST(StringTest, ReadsAsNumberAndTruth) {
    for (auto [text, number, truth] : {std::tuple("", 0, false),
                                       {"0", 0, false},
                                       {"false", 0, false},
                                       {" 12x", 12, true},
                                       {"-3", -3, true},
                                       {"no", 0, true}}) {
        String string(text);
        EXPECT_EQ(string.intValue(), number) << text;
        EXPECT_EQ(string.boolValue(), truth) << text;
    }
}

TEST(PointTest, TextAndBack) {
    EXPECT_EQ(toText({1.5f, -2}), "{1.500000,-2.000000}");
    EXPECT_EQ(pointFromText("{1.500000,-2.000000}"), Point(1.5f, -2));
    EXPECT_EQ(pointFromText("1,2"), Point());
}
