// A popup with a table whose rows hold buttons, as a shop would write it.
#include "engine/draw/Label.h"
#include "engine/draw/NineSlice.h"
#include "engine/ui/Menu.h"
#include "engine/ui/TableView.h"
#include "tests/fixtures/Screen.h"

namespace {

class OfferList : public ColorLayer, public TableSource, public TableDelegate {
public:
    static OfferList* create(std::vector<std::string> offers) { return make<OfferList>(std::move(offers)); }
    explicit OfferList(std::vector<std::string> offers) : ColorLayer({0, 0, 0, 75}, {}), offers_(std::move(offers)) {}

    int bought = -1, touched = -1;
    Ref<TableView> table;

    bool init() override {
        setTouchEnabled(true);
        auto* frame = NineSlice::create();
        frame->setPreferredSize({500, 600});
        frame->setPosition(320, 568);
        addChild(frame, 0, 1);

        table = TableView::create(this, {480, 400});
        table->setTableDelegate(this);
        table->setDirection(ScrollView::Direction::Vertical);
        table->setPosition(10, 100);
        frame->addChild(table);
        table->reloadData();
        return true;
    }

    bool ccTouchBegan(Touch*) override { return true; }
    void ccTouchEnded(Touch* touch) override {
        if (auto* frame = child(this, 1); !frame->contains(touch)) removeFromParent();
    }

    int numberOfCellsInTableView(TableView*) override { return static_cast<int>(offers_.size()); }
    Size cellSizeForTable(TableView*) override { return {480, 100}; }
    TableViewCell* tableCellAtIndex(TableView* view, int index) override {
        auto* cell = view->dequeueCell();
        if (!cell) {
            cell = TableViewCell::create();
            auto* name = Label::create("", "Arial", 24);
            name->setPosition(120, 50);
            cell->addChild(name, 0, 1);
            auto* face = ColorLayer::create({200, 80, 80}, {100, 60});
            auto* buy = MenuItemSprite::create(face, nullptr, nullptr, method(this, &OfferList::buy));
            buy->setPosition(400, 50);
            auto* menu = Menu::create({buy});
            menu->setSwallowsTouches(false);
            cell->addChild(menu, 0, 2);
        }
        child<Label>(cell, 1)->setString(offers_[index]);
        return cell;
    }
    void tableCellTouched(TableView*, TableViewCell* cell, Point) override { touched = cell->getIdx(); }

private:
    void buy(Node* item) { bought = dynamic_cast<TableViewCell*>(item->getParent()->getParent())->getIdx(); }

    std::vector<std::string> offers_;
};

}  // namespace

class PopupTest : public Screen {
protected:
    OfferList* open() {
        std::vector<std::string> offers;
        for (int i = 0; i < 50; ++i) offers.push_back("Offer " + std::to_string(i));
        auto* scene = show(Scene::create());
        auto* popup = OfferList::create(offers);
        scene->addChild(popup, 999, 7);
        frames();
        return popup;
    }
};

TEST_F(PopupTest, RowsScrollAndTheirButtonsWork) {
    auto* popup = open();
    auto row = [&](int index) { return popup->table->cellAtIndex(index); };
    savePicture("popup");
    ASSERT_TRUE(row(0));
    EXPECT_FALSE(row(20));

    tap(row(1)->toWorld({400, 50}));
    EXPECT_EQ(popup->bought, 1);
    tap(row(2)->toWorld({100, 50}));
    EXPECT_EQ(popup->touched, 2);
    EXPECT_EQ(popup->bought, 1);

    // A drag that begins on a button scrolls the list and buys nothing.
    Point start = row(3)->toWorld({400, 50});
    drag(start, start + Point(0, 250));
    play(2);
    EXPECT_EQ(popup->bought, 1);
    EXPECT_FALSE(row(0));
    EXPECT_TRUE(row(5));
}

TEST_F(PopupTest, ATapBesideTheFrameClosesIt) {
    Weak<OfferList> popup = open();
    tap(Point(20, 568));
    frames();
    EXPECT_FALSE(popup);
}
