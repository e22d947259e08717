// The large figure: what it wears, how it answers a finger, what it says.
#include <gmock/gmock.h>

#include "Classes/avatar/CClothesMutex.h"
#include "Classes/avatar/ClothesEffect.h"
#include "Classes/avatar/DressRules.h"
#include "Classes/avatar/heroShowLayer.h"
#include "Classes/core/clothesItemDetail.h"
#include "engine/anim/Armature.h"
#include "engine/base/Format.h"
#include "tests/Player.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

// --- Rules

TEST(DressRulesTest, ClothesAskForABodyAndUnderwear) {
    struct {
        std::vector<int> worn;
        BodyLook look;
    } const cases[] = {
        {{}, {false, true, true}},
        {{kHair, kFace, 13}, {false, true, true}},
        {{kDress}, {true, false, false}},
        {{kDress, kCoat}, {true, false, false}},
        {{kDress, kTop}, {false, false, false}},
        {{kTop}, {true, false, true}},
        {{kBottom}, {true, true, false}},
        {{kTop, kBottom, kCoat}, {true, false, false}},
        {{kCoat}, {true, true, true}},
    };
    for (const auto& c : cases) EXPECT_EQ(bodyLook(c.worn), c.look) << testing::PrintToString(c.worn);
}

TEST(DressRulesTest, ACoatExcludesListedShirtsOrAll) {
    const ExclusionRules rules = {{80, {1, 2}}, {81, {}}};
    struct {
        int coat, shirt;
        MutexState state;
    } const cases[] = {
        {-1, 1, MutexState::NoCoat},          {82, 1, MutexState::NoRule},   {81, -1, MutexState::CoatOverAny},
        {80, -1, MutexState::CoatOverListed}, {80, 2, MutexState::Excluded}, {81, 3, MutexState::Excluded},
        {80, 3, MutexState::Compatible},
    };
    for (const auto& c : cases) EXPECT_EQ(mutexState(rules, c.coat, c.shirt), c.state) << c.coat << " " << c.shirt;
    EXPECT_THAT(armSlots("40601,206,1106,207"), ElementsAre(206, 1106)) << "a slot counts with its comma";
    EXPECT_THAT(armSlots(""), IsEmpty());

    std::vector<int> list = {5};
    for (const char* text : {"", "7", "8,,9,"}) CClothesMutex::slipt(list, text, ',');
    EXPECT_THAT(list, ElementsAre(5, 7, 8, 0, 9));
}

TEST(FigureReactionsTest, TheHeadLooksWhereTheFingerIs) {
    struct {
        Point place;
        int direction;
    } const cases[] = {{{9, 0}, 1},  {{9, 9}, 2},   {{0, 9}, 3},  {{-9, 9}, 4}, {{-9, 1}, 5}, {{-9, -1}, 5},
                       {{-9, 0}, 0}, {{-9, -9}, 6}, {{0, -9}, 7}, {{9, -9}, 8}, {{9, -1}, 1}};
    for (const auto& c : cases) EXPECT_EQ(headDirection(c.place), c.direction) << toText(c.place);

    EXPECT_EQ(headAnimation(2, 1), "daiji-rightup2");
    EXPECT_EQ(headAnimation(1, 2), "daiji-right1");
    EXPECT_EQ(headAnimation(8, 1), "daiji-rightdown1");
    EXPECT_EQ(headAnimation(1, 8), "daiji-right2");
    EXPECT_EQ(headAnimation(5, 1), "daiji-left");
    EXPECT_EQ(headAnimation(1, 0), "daiji-right");
    EXPECT_EQ(headAnimation(1, 1), "");
}

TEST(FigureReactionsTest, SuitLinesLieInTheFolderOfTheirVoice) {
    EXPECT_EQ(addPathBySoundName("x_speech_FPlr1.mp3"), "Dubbing/girl/x_speech_FPlr1.mp3");
    EXPECT_EQ(addPathBySoundName("speech_Mnpc speech_MPlr"), "Dubbing/boy/speech_Mnpc speech_MPlr");
    EXPECT_EQ(addPathBySoundName("line.mp3"), "line.mp3");
}

TEST(ClothesEffectTest, SpecificationsSayWhereAndHow) {
    auto effect = readClothesEffect("houjing_armature/wings/12,-3.5/1,2/30,-1/body2");
    ASSERT_TRUE(effect);
    EXPECT_FALSE(effect->front);
    EXPECT_EQ(effect->file, "spineClothesEffect/houjing_armature/wings/wings.ExportJson");
    EXPECT_EQ(effect->position, Point(12, -3.5));
    EXPECT_EQ(effect->scaleY, 2);
    EXPECT_EQ(effect->rotation, 30);
    EXPECT_EQ(effect->follow, -1);
    EXPECT_EQ(effect->bone, "body2");
    EXPECT_EQ(readClothesEffect("qianjing_armature/star/1,1/1,1/0,0")->bone, "");
    EXPECT_FALSE(readClothesEffect("elsewhere/star/1,1/1,1/0,0"));
}

// --- The figure

constexpr int kBlouse = 200335, kSkirt = 200336, kCoatOfGirls = 200584, kRoseDress = 200660, kMintDress = 200628,
              kBallGown = 201668, kTails = 200656, kLongHair = 200005;
constexpr int kShirt = 200410, kTrousers = 200412, kJacket = 200409, kShoes = 200513;

class FigureTest : public PlayerOn<Screen> {
protected:
    heroShowLayer* add(int sex, std::vector<int> clothes = {}) {
        figure = heroShowLayer::create(sex, clothes);
        auto* scene = Scene::create();
        scene->addChild(ColorLayer::create({255, 243, 238}), -9);
        scene->addChild(figure);
        show(scene);
        return figure;
    }
    void TearDown() override {
        figure = nullptr;
        PlayerOn<Screen>::TearDown();
    }
    std::string slot(const std::string& name) { return figure->getSn()->getAttachment(name); }

    Ref<heroShowLayer> figure;
};

TEST_F(FigureTest, BothSexesDressClothByCloth) {
    struct {
        int sex;
        std::vector<int> clothes;
    } const cases[] = {{1, {kBlouse, kSkirt, kCoatOfGirls}}, {0, {kShirt, kTrousers, kJacket, kShoes}}};
    for (const auto& c : cases) {
        add(c.sex);
        std::string name = c.sex ? "girl" : "boy";
        frames(2);
        savePicture(name + "0");
        int step = 0;
        for (int cloth : c.clothes) {
            figure->dressClothById(cloth);
            figure->judgeNudeProtection();
            frames(2);
            savePicture(name + std::to_string(++step));
        }
        for (int cloth : c.clothes) {
            figure->unDressClothById(cloth);
            figure->judgeNudeProtection();
            frames(2);
            savePicture(name + std::to_string(++step));
        }
        EXPECT_EQ(figure->heroClothArray->count(), 2) << "face and hair";
    }
}
