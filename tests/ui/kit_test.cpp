// What screens are made of: handles, lists, popups, listeners, and how touches find their way among them.
#include <gmock/gmock.h>

#include <numeric>

#include "Classes/ui/List.h"
#include "Classes/ui/Popup.h"
#include "Classes/ui/nodes/RichTextLabel.h"
#include "engine/draw/Label.h"
#include "engine/ui/Button.h"
#include "engine/ui/TableView.h"
#include "tests/fixtures/Stage.h"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

constexpr const char* kOk = "ui/btnTagUI/btn_accept.png";

class Card : public Popup<Card> {
public:
    static constexpr Place kPlace{.tag = 77, .z = 50};
    explicit Card(Outside when = Outside::Ends) { closeOutside(ui().addColor(kWhite, {200, 200}).at(220, 468), when); }
    using Popup::ui;
};

std::vector<int> upTo(int count) {
    std::vector<int> numbers(count);
    std::iota(numbers.begin(), numbers.end(), 0);
    return numbers;
}

class KitTest : public EmptyStage {
protected:
    Ui ui() { return {scene, "scene"}; }
    // 400 × 430 at (100, 300), of rows with a button at their right.
    List<int> list(int count, Rows rows = {.size = {0, 100}}) {
        List<int> made(ui(), {100, 300, 400, 430}, rows, [this](Ui row, int number) {
            row.addLabel(std::to_string(number), 24, {20, 50}).tag(1);
            row.addButton(kOk, {row.size().width - 50, 50}).size({80, 60}).tag(2).onTap([=, this] {
                bought.push_back(number);
            });
        });
        made.onTap([this](int number) { chosen.push_back(number); });
        made.show(upTo(count));
        frames();
        return made;
    }
    static Point middleOf(const Ui& ui) { return ui.node()->getWorldBoundingBox().middle(); }
    static float scrolled(const ListBase& list) {
        return list.table()->getContentOffset().y - list.table()->minContainerOffset().y;
    }
    // Both taps arrive before the next frame is drawn.
    void doubleTap(Point point) {
        for (int finger : {1, 2}) {
            view().touchBegan(finger, director().toView(point));
            view().touchEnded(finger, director().toView(point));
        }
        frames();
    }

    std::vector<int> bought, chosen;
    int taps = 0;
};

}  // namespace

TEST_F(KitTest, AHandlerTakesThePlaceOfTheLast) {
    Ui button = ui().addButton(kOk, {100, 100});
    for (int i = 0; i < 3; ++i) button.as<Button>()->onClick([&] { ++taps; });
    tap(button.node());
    EXPECT_EQ(taps, 1);

    Ui all[] = {button, ui().addMenu().addItem(kOk, {300, 100}), ui().addSprite(kOk, {500, 100})};
    for (const Ui& each : all) {
        std::vector<Node*> senders;
        for (int i = 0; i < 3; ++i) each.onTap([&](Node* sender) { senders.push_back(sender); });
        tap(each.node());
        each.enable(false);
        tap(each.node());
        EXPECT_THAT(senders, ElementsAre(each.node()));
    }
}

TEST_F(Screen, AMissingNodeIsLoggedOnceWithItsPath) {
    Ui root(Node::create(), "card");
    root.addNode().tag(5);
    device.log.clear();
    root[{5, 9}][1].text("%d", 3).stroke(3).picture(kOk, {1, 1}).onTap([] {}).addLabel("", 20).hide();
    root[5].text("no label");
    root.ifThere(99).hide();
    frames();
    root[1].show();
    EXPECT_FALSE(root);
    EXPECT_THAT(device.log, HasSubstr("card/5/9 is missing"));
    EXPECT_THAT(device.log, HasSubstr("card/5 is no label"));
    EXPECT_EQ(std::ranges::count(device.log, '\n'), 2);
}

TEST_F(KitTest, ADragFromARowsButtonScrollsAndBuysNothing) {
    auto offers = list(50);
    tap(offers.row(1)[2].node());
    tap(offers.row(2)[1].node());
    EXPECT_THAT(bought, ElementsAre(1));
    EXPECT_THAT(chosen, ElementsAre(2)) << "a tap on a button is none on its row";

    Point start = middleOf(offers.row(3)[2]);
    drag(start, start + Point(0, 25), 2);
    EXPECT_GT(scrolled(offers), 10);
    drag(start, start + Point(0, 700), 1);  // on the way its row goes out of sight
    EXPECT_GT(scrolled(offers), 650);
    EXPECT_EQ(bought.size() + chosen.size(), 2u);
}

TEST_F(KitTest, StepsCountFromTheTopAndATapMovesNothing) {
    auto offers = list(10, {.size = {0, 100}, .step = 100});
    tap(offers.row(0)[1].node());
    play(1);
    EXPECT_EQ(scrolled(offers), 0);
    drag({150, 400}, {150, 590}, 3);
    play(1);
    EXPECT_EQ(scrolled(offers), 200);
    drag({150, 320}, {150, 900}, 1);
    play(2);
    EXPECT_EQ(scrolled(offers), 570) << "the end is no multiple";
    tap(offers.row(8)[1].node());
    play(1);
    EXPECT_EQ(scrolled(offers), 570);
}

TEST_F(KitTest, NewRecordsCanKeepThePlace) {
    auto offers = list(20);
    Ui hint = ui().addNode(), up = ui().addNode(), down = ui().addNode();
    offers.showWhenEmpty(hint);
    offers.showArrows(up, down);
    auto shown = [&] { return std::vector{hint.isVisible(), up.isVisible(), down.isVisible()}; };
    EXPECT_THAT(shown(), ElementsAre(false, false, true));
    offers.scrollTo(5);
    offers.update(upTo(30));
    EXPECT_EQ(scrolled(offers), 500);
    offers.update(upTo(6));
    EXPECT_EQ(scrolled(offers), 170);
    EXPECT_THAT(shown(), ElementsAre(false, true, false));
    offers.show(upTo(30));
    EXPECT_EQ(scrolled(offers), 0);

    offers.onTap([&](const int& number) {
        offers.show({});
        chosen.push_back(number);
    });
    tap(offers.row(3)[1].node());
    EXPECT_THAT(chosen, ElementsAre(3));
    EXPECT_THAT(shown(), ElementsAre(true, false, false));
}

TEST_F(KitTest, WhoReadsOnKeepsTheLinesInSight) {
    auto offers = list(20);
    auto heightOf = [&](int index) { return middleOf(offers.row(index)).y; };
    auto with = [](std::vector<int> numbers, std::vector<int> ahead) {
        numbers.insert(numbers.begin(), ahead.begin(), ahead.end());
        return numbers;
    };
    offers.update(with(upTo(20), {90}));
    EXPECT_EQ(scrolled(offers), 0) << "at the start news show";

    offers.scrollTo(6);
    const float top = heightOf(6);
    offers.update(with(upTo(20), {92, 91, 90}));
    EXPECT_EQ(heightOf(8), top) << "news have come above";
    offers.update(upTo(20));
    EXPECT_EQ(heightOf(5), top) << "and gone";
    std::vector<int> fifthLast = upTo(20);
    std::rotate(fifthLast.begin() + 5, fifthLast.begin() + 6, fifthLast.end());
    offers.update(fifthLast);
    EXPECT_EQ(offers.records()[6], 7);
    EXPECT_EQ(heightOf(6), top - 200) << "it doesn't follow one that goes elsewhere";
    offers.update(std::vector(20, 7));
    EXPECT_EQ(heightOf(6), top - 200) << "nor jumps among equals";
}

TEST_F(KitTest, AGridStandsStillWhenOneRecordGoesAbove) {
    auto grid = list(60, {.size = {0, 100}, .columns = 3});
    grid.scrollTo(30);
    std::vector<int> others = upTo(60);
    others.erase(others.begin());
    grid.update(others);
    EXPECT_EQ(scrolled(grid), 1000);
    others.erase(others.begin(), others.begin() + 3);
    grid.update(others);
    EXPECT_EQ(scrolled(grid), 900) << "a whole line has gone";
}

TEST_F(KitTest, WhatIsSwitchedOffUnderAFingerLetsGo) {
    const List<int> offers = list(10);
    const Point button = middleOf(offers.row(0)[2]);
    for (Layer* layer : {offers.row(0)[2].as<Layer>(), static_cast<Layer*>(offers.table())}) {
        press(button);
        if (layer == offers.table()) moveTo(button + Point(0, 50));
        layer->setTouchEnabled(false);
        release(button);
        EXPECT_FALSE(offers.row(0)[2].as<Control>()->isPressed());
        layer->setTouchEnabled(true);
        play(1);
        offers.scrollTo(0);
    }
    EXPECT_THAT(bought, testing::IsEmpty());
    tap(offers.row(1)[2].node());
    EXPECT_THAT(bought, ElementsAre(1));
    drag({200, 400}, {200, 500});
    EXPECT_GT(scrolled(offers), 50);
}

TEST_F(KitTest, GridsHandOverTheRecordUnderTheFinger) {
    auto grid = list(3, {.size = {0, 100}, .columns = 2});
    for (Point point : {Point(320, 680), {120, 580}, {320, 580}}) tap(point);
    EXPECT_THAT(chosen, ElementsAre(1, 2)) << "the last place is empty";
    grid.ui().remove();

    chosen.clear();
    auto strip = list(20, {.size = {150, 0}, .columns = 2, .horizontal = true});
    strip.scrollTo(4);
    for (Point point : {Point(110, 700), {110, 320}, {260, 700}}) tap(point);
    EXPECT_THAT(chosen, ElementsAre(4, 5, 6));
}

TEST_F(KitTest, APopupCannotBeTappedThrough) {
    ui().addButton(kOk, {100, 100}).onTap([&] {
        ++taps;
        Card::open();
    });
    frames();
    doubleTap({100, 100});
    EXPECT_EQ(taps, 1);
    ASSERT_TRUE(Card::find()) << "nor is it closed unseen";
    EXPECT_EQ(Card::open(), sceneChild(77));
    Card::closeIfOpen();
    EXPECT_FALSE(Card::find());

    press({100, 100});
    Card::open();
    frames();
    release({100, 100});
    EXPECT_EQ(taps, 1) << "by a finger that was down before";
}

TEST_F(KitTest, APopupLeavesItsOwnControlsTheirTouches) {
    Card::open()->ui().addButton(kOk, {100, 100}).z(-5).onTap([&] { ++taps; });
    frames();
    tap(Point(100, 100));
    EXPECT_EQ(taps, 1);
    EXPECT_TRUE(Card::find());
}

TEST_F(KitTest, WhereATouchClosesAPopup) {
    constexpr Point in(320, 568), out(50, 568);
    const std::pair<Outside, const char*> cases[] = {
        {Outside::Ends, "---x"}, {Outside::Begins, "--xx"}, {Outside::Began, "--xx"}};
    for (auto [when, expected] : cases) {
        std::string closed;
        for (auto [from, to] : {std::pair(in, in), {in, out}, {out, in}, {out, out}}) {
            Card::open(when);
            frames();
            press(from);
            EXPECT_EQ(!Card::find(), when == Outside::Begins && from == out);
            moveTo(to);
            release(to);
            closed += Card::find() ? '-' : 'x';
            Card::closeIfOpen();
        }
        EXPECT_EQ(closed, expected);
    }
}

TEST_F(KitTest, ACancelledTouchIsNoTap) {
    struct Sheet : Layer {
        bool ccTouchBegan(Touch*) override { return true; }
        void ccTouchEnded(Touch*) override { ++ends; }
        int ends = 0;
    };
    auto* sheet = add(make<Sheet>());
    sheet->setTouchEnabled(true);
    view().touchBegan(1, {100, 100});
    view().touchCancelled(1);
    frames();
    EXPECT_EQ(sheet->ends, 0);
}

TEST_F(KitTest, AListenerEndsWithItsOwner) {
    Ref<Node> owner = Node::create();
    auto heard = [&] {
        taps = 0;
        announce("RING");
        return taps;
    };
    for (int i = 0; i < 2; ++i) listen(owner, "RING", [&] { ++taps; });
    EXPECT_EQ(heard(), 1) << "before it comes on stage too";
    scene->addChild(owner);
    owner->removeFromParent();
    EXPECT_EQ(heard(), 0);
    scene->addChild(owner);
    EXPECT_EQ(heard(), 1);
    owner->removeFromParent();

    listen(make<Object>(), "RING", [&] { ++taps; });
    EXPECT_EQ(heard(), 1);
    frames();
    EXPECT_EQ(heard(), 0);
}

TEST_F(KitTest, AScreenIsBuiltInCode) {
    Ui screen = Card::open()->ui();
    screen.addTopBar();
    Ui frame = screen.addFrame("ui/commonUI/commonUI_mainNoticeBG.png", {560, 700}, screenMiddle()).insets(60);
    Ui title = frame.addLabel("好友", 30, {280, 650}).stroke(5);
    Ui tabs = frame.addTabs(
        {{"ui/btnTagUI/btn_cancel.png", kOk, {150, 570}}, {"ui/btnTagUI/btn_cancel.png", kOk, {400, 570}}},
        [&](int tab) { chosen.push_back(tab); });
    Ui point = tabs[1].addRedPoint({115, 45});
    frame.addProgress("animation/loadingXingXing/loadingBarBar.png", {120, 400}).percent(60);
    frame.addSprite("", {400, 400}).itemIcon(200660, {80, 80}).gray();
    frame.addDigits(1, "42", {120, 250});
    frame.addRichText("共<c=255,0,0>3</c>件", {200, 40}, {400, 250}, {.color = ink::kBrown});
    Ui field = frame.addEditBox({300, 40}, 22, 3, {280, 120}).color(ink::kBrown).placeholder("名字");
    field.onEdited([=](const std::string& name) { title.text("%s的好友", name); });

    for (auto [count, text] : {std::pair(0, ""), {100, "99+"}, {7, "7"}}) {
        EXPECT_EQ(point.badge(count)[1].text(), text);
        EXPECT_EQ(point.isVisible(), count > 0);
    }
    for (int tab : {0, 1, 1, 0}) tap(tabs[tab].node());
    EXPECT_THAT(chosen, ElementsAre(1, 0));
    tap(field.node());
    type("abcd");
    tap(Point(320, 568));
    EXPECT_EQ(title.text(), "abc的好友");
    savePicture("kit");
}
