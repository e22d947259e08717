#include <gmock/gmock.h>

#include <random>

#include "Classes/minigame/ASTables.h"
#include "Classes/minigame/EliminationGameScene.h"
#include "Classes/minigame/EliminationLayer.h"
#include "engine/draw/DigitLabel.h"
#include "engine/io/Files.h"
#include "tests/fixtures/Screen.h"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

class MatchThreeTables : public Device {
protected:
    std::string file(const std::string& text) {
        Files::get().write(device.folder + "table.csv", text);
        return device.folder + "table.csv";
    }
};

class MatchThree : public Screen {
protected:
    struct Cell {
        int row, col;
    };

    // Rows from the top, a digit a unit; those that are left out hold no group.
    void lay(std::vector<std::string> rows, const std::string& weights = "3/1;4/1;5/1") {
        while (rows.size() < 6) rows.insert(rows.begin(), rows.size() % 2 ? "34343434" : "43434343");
        std::string units;
        for (auto row = rows.rbegin(); row != rows.rend(); ++row)
            for (char unit : *row) units += std::string(units.empty() ? "" : "/") + unit;
        Files::get().write(device.folder + "own/table/map.csv", "id,units\n1," + units);
        Files::get().write(device.folder + "own/table/pve.csv", "id\n10001,1," + weights + ",0,0");
        Files::get().setSearchPaths({device.folder + "own"});
        scene = show(EliminationGameScene::getScene());
        board = child<EliminationGameLayer>(scene, EliminationGameLayer::kTag)->getBoard();
        for (int index = 0; index < EliminationLayer::kCells; ++index) laid.emplace_back(board->getUnitByIndex(index));
    }
    static Point finger(Cell cell) { return EliminationLayer::positionOfItem(cell.row, cell.col) + Point(0, 25); }
    void draw(std::initializer_list<Cell> cells) {
        press(finger(*cells.begin()));
        for (Cell cell : cells) moveTo(finger(cell));
    }
    // The indexes at which they were laid.
    std::vector<int> those(bool (*are)(const EliminationUnit*)) {
        std::vector<int> indexes;
        for (std::size_t i = 0; i < laid.size(); ++i)
            if (are(laid[i])) indexes.push_back(static_cast<int>(i));
        return indexes;
    }
    std::vector<int> selected() {
        return those([](const EliminationUnit* unit) { return unit && unit->getUnitState() == kUnitSelected; });
    }
    std::vector<int> gone() {
        return those([](const EliminationUnit* unit) { return !unit || unit->getDestroyIng(); });
    }
    bool isFull() {
        for (int index = 0; index < EliminationLayer::kCells; ++index)
            if (!board->getUnitByIndex(index)) return false;
        return true;
    }
    DamageValueEffect* number() {
        for (const auto& node : child(scene, EliminationGameLayer::kTag)->getChildren())
            if (auto* effect = dynamic_cast<DamageValueEffect*>(node.get())) return effect;
        return nullptr;
    }

    Scene* scene = nullptr;
    EliminationLayer* board = nullptr;
    std::vector<Weak<EliminationUnit>> laid;
};

}  // namespace

TEST_F(MatchThreeTables, TakeTheRowsWithTheRightColumns) {
    ASSERT_TRUE(ASElement::loadFromFile(
        file("## remark\n4,1,header,,x\r\n5,1,red,,red_sel\r\n6,2,a,,b,\n,7,1,a,,b\n8,1,blue,,\r\n")));
    EXPECT_FALSE(ASElement::getASElementByID(4));
    EXPECT_EQ(*ASElement::getASElementByID(5)->getString(ASElement::kSelectedPicture), "red_sel");
    EXPECT_TRUE(ASElement::getASElementByID(6)) << "a comma at the end adds no field";
    EXPECT_FALSE(ASElement::getASElementByID(0) || ASElement::getASElementByID(7));
    EXPECT_TRUE(ASElement::getASElementByID(8)) << "before the end of a Windows line there is an empty field";
    EXPECT_FALSE(ASElement::loadFromFile("absent.csv"));
    EXPECT_THAT(device.log, HasSubstr("load ASElement: fail"));
    EXPECT_TRUE(ASElement::getASElementByID(5));

    ASMap::loadFromFile(file("id\n7,1/300/3/"));
    EXPECT_THAT(*ASMap::getTypeVecByMapID(7), ElementsAre(1, 44, 3, 0));
    ASSkill skill;
    ASSERT_TRUE(skill.read({"1", "2", "3/5", "7", "", "", "", "name", ""}, ASSkill::kColumns));
    std::vector<uint16_t> halves;
    for (unsigned column : {2, 3}) ASSkill::getRealValue(halves, skill.getUnsignedIntValue(column));
    EXPECT_THAT(halves, ElementsAre(3, 5, 7, 0));
}

TEST_F(MatchThreeTables, ElementsComeByTheirWeights) {
    ASPve::loadFromFile(file("id\n1,1,1/30;2;3/10,0,0\n2,1,1/0,0,0"));
    std::map<int, int> drawn;
    for (int i = 0; i < 4000; ++i) ++drawn[ASPve::getRandElement(1)];
    EXPECT_EQ(drawn.size(), 2u);
    EXPECT_NEAR(drawn[3], 1000, 200);
    for (unsigned level : {2, 3}) EXPECT_EQ(ASPve::getRandElement(level), ASPve::kNoElement);
}

TEST_F(MatchThreeTables, ValuesKeepTheirTypeAndTellOfChanges) {
    ASDataObject store;
    std::string heard;
    unsigned handle = store.setCallBack(1, [&](auto* before, auto*) { heard += before ? "changed " : "new "; });
    store.addUnsignedIntValue(1, 5);
    store.addUnsignedIntValue(1, 5);
    EXPECT_EQ(store.getUnsignedIntValue(1), 10u);
    EXPECT_EQ(store.getIntValue(1), 0);
    store.setString(1, "text");
    store.removeCallBack(handle);
    store.setFloatValue(1, 2);
    EXPECT_EQ(heard, "new changed ");
    EXPECT_EQ(store.getType(1), 4);
}

TEST_F(MatchThree, AChainOfFiveAtMostIsDrawnShortenedAndCalledOff) {
    lay({"12126121"});
    play(1);
    draw({{1, 0}, {1, 1}, {1, 2}, {1, 1}});
    EXPECT_THAT(selected(), ElementsAre(8, 9));
    release({100, 600});
    EXPECT_THAT(selected(), ElementsAre());

    draw({{0, 3}, {0, 4}});
    EXPECT_THAT(selected(), ElementsAre(3)) << "a block";
    release({100, 600});
    draw({{0, 4}, {0, 5}});
    EXPECT_THAT(selected(), ElementsAre(5)) << "a chain begins where the finger first meets a unit";
    release({100, 600});
    tap(finger({2, 2}) - Point(0, 50));
    EXPECT_THAT(gone(), ElementsAre()) << "the lower half of a unit";

    draw({{0, 7}, {1, 7}, {2, 6}, {2, 5}, {2, 4}, {2, 3}});
    release(finger({2, 3}));
    EXPECT_THAT(gone(), ElementsAre(7, 15, 20, 21, 22));
    frames(2);
    EXPECT_EQ(board->getUnitByIndex(7), laid[23].get()) << "it has fallen two rows";
    EXPECT_TRUE(isFull());
}

TEST_F(MatchThree, GroupsOfFourVanishByThemselvesAndBreakTheirBlocks) {
    lay({"22526511", "25556211"}, "0");
    ASSERT_TRUE(playUntil([&] { return number(); }));
    EXPECT_THAT(gone(), ElementsAre(1, 2, 3, 4, 6, 7, 10, 14, 15)) << "an L of three stays, and so does the far block";
    EXPECT_EQ(dynamic_cast<DigitLabel&>(*number()->getChildren()[0]).getString(), "4");
    for (const auto& node : child(scene, EliminationGameLayer::kTag)->getChildren()) {
        if (!dynamic_cast<DamageValueEffect*>(node.get())) continue;
        EXPECT_LT(node->getBoundingBox().right(), 641);
    }
    play(0.6f);
    EXPECT_FALSE(board->getUnitByRowAndCol(5, 7)) << "a level without weights refills nothing";
}

TEST_F(MatchThree, AReleaseRightAfterARemovalLeavesNoGaps) {
    lay({"12121212"});
    play(1);
    press(finger({0, 0}));
    view().touchEnded(0, director().toView(finger({0, 0})));
    view().touchBegan(0, director().toView({100, 600}));
    view().touchEnded(0, director().toView({100, 600}));
    frames(2);
    EXPECT_THAT(gone(), ElementsAre(0));
    EXPECT_TRUE(isFull());
}

TEST_F(MatchThree, AfterFiveHundredCarelessMovesTheBoardIsFull) {
    lay({"12126121"}, "1/1;2/1;3/1;4/1;5/1");
    std::mt19937 random(7);
    auto anywhere = [&] { return Point(static_cast<float>(random() % 660), static_cast<float>(random() % 540)); };
    for (int move = 0; move < 500; ++move) {
        drag(anywhere(), anywhere(), 0.1f);
        frames(static_cast<int>(random() % 20));
    }
    play(30);
    EXPECT_TRUE(isFull());
    EXPECT_GT(gone().size(), 40u);
    EXPECT_EQ(board->getChildrenCount(), 2 * EliminationLayer::kCells) << "a ground and a unit a cell";
}
