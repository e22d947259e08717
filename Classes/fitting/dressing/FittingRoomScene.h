#pragma once

#include <string>
#include <vector>

#include "Classes/avatar/figure/heroShowLayer.h"
#include "Classes/core/Whereabouts.h"
#include "Classes/fitting/dressing/Wardrobe.h"
#include "Classes/ui/List.h"

class Bone;
class Scene;
class Sprite;

// What the right side shows.
enum FITTINGROOM_STATE {
    kMainMenu = 0,
    kTabList = 1,
    kAccessoryMenu = 2,
    kAccessoryList = 3,
    kSuitList = 4,
    kSuitParts = 5,
    kSearchList = 6,
    kBackdropList = 7,
    kSameState = 8,  // for refreshLayerWithState()
};

// The fitting room. Who is dressed, and what OK does, follows from MyTools' fittingRoomWorld and fittingRoomSex, which
// the caller sets first:
//
//   world 0, the player's sex     the player's own outfit is saved
//   world 0, the other sex        the housekeeper's
//   world 0, with a competitor    the duel begins
//   a chapter                     the mission's model is graded
//   the novice world              one special piece is asked for
//
//   director().replaceScene(FittingRoomScene::scene(0));
class FittingRoomScene : public heroShowLayer {
public:
    static constexpr int kSceneTag = 5, kTag = kFittingRoomTag;
    // Tabs count from 1. These three list no clothes; those after them are the accessories'.
    static constexpr int kAccessoryTab = 7, kSuitTab = 11, kBackdropTab = 12, kTabs = 18;

    static Scene* scene(int competitorId);
    static FittingRoomScene* create() { return make<FittingRoomScene>(); }
    static FittingRoomScene* getFittingRoomScene();  // the one on stage, or null

    using heroShowLayer::init;
    bool init() override;
    void onEnter() override;
    void onExit() override;
    bool ccTouchBegan(Touch* touch) override;

    // ---- The outfit
    void changeClothes(int uniqueId, int fromAll);  // on or off; 0: one of those that are listed
    void dressUpManyClothes(const Clothes& clothes);
    void changeSuitById(int suitId);
    void clothesResetFunc();
    void judgeNudeProtection(bool unused = false);
    std::vector<int> getInUsedClothVec() const { return itemIdsOf(wardrobe_.worn()); }

    void saveInfo();
    void changeClothesSuccess(const std::vector<int>& uniqueIds, const std::vector<int>& itemIds,
                              const std::vector<int>& types);
    void setScore();

    // ---- The lists
    void chooseType(int tab);
    void chooseType2(int tab);  // of the accessories
    void refreshLayerWithState(FITTINGROOM_STATE state);
    void backState();
    const Clothes& searchedClothes() const { return showsList() ? tabClothes_ : wardrobe_.all(); }
    void searchCallBack(const std::vector<int>& itemIds);
    void setIsShowSearingList(bool shown);
    static std::vector<int> getCtypeByTag(int tab);           // its sub-types
    clothesItemDetail* getClothInfoByIndex(int index) const;  // of those that are listed; null beyond them

    // ---- For photos
    void setPaiZhaoMode(bool on);  // while the player takes photos, the room's own controls are away
    Weak<Sprite> background;

private:
    enum class Entry { Usual = 1, FromRoom = 2, FromArena = 3 };

    Model judgetIsMissionState();
    void refreshClothesItemDetailArray(Model model);
    void init2();
    void initTitle();
    void initMissionPartUI();
    void addTaskBar(const std::string& description);
    void getTaskName(std::string& name, std::string& description);
    void addButtons();
    void addSmallFigure();

    void sendToScore();
    bool isSaving() const;  // until the server has answered OK
    void startDuel(const Clothes& worn);
    void saveStoryOutfit(const Clothes& worn);
    void finishNoviceMission(const std::vector<int>& itemIds);
    void takeAPhoto();
    void clothesReset();
    void openShopLayer();
    void onSearch();
    void showSkillBoard();
    void clothesRecomment();
    void highScore();
    void backToTheGame();

    void follow(const Wardrobe::Change& change);
    void afterChange();
    void fallBackClothes();
    void dressSmallPlayer(const clothesItemDetail* cloth);
    void onFrameEvent(Bone* bone, const std::string& event);
    void dressNow(Object* itemId);
    void buyClothCallBack() { refreshClothesArray(); }
    void refreshClothesArray();

    static void readTabs();
    void addTabButtons();
    Ui addTabButton(const Ui& menu, int tab, Point at);
    bool showsList() const { return state_ != kMainMenu && state_ != kAccessoryMenu; }
    bool isSliding() const { return movingOut_ || movingIn_; }
    void slide(const Ui& from, const Ui& to);
    void showClothTableWithType();
    void screenClothesWithSearchResult();
    void createCTableView();
    void showEntries();
    void chooseTab(int order);
    void reorderNowClothesArray(int order) { sortClothes(shown_, order); }
    void fillCell(Ui cell, int index);
    void initClothCell(const Ui& cell, const clothesItemDetail& cloth);
    void initSuitTable(const Ui& cell, int suitId);
    void initFittingRoomBGTable(const Ui& cell, int index);
    void tapCell(int index);
    void changeSuitByIdx(int index);
    void TypeChangedCallBack();
    void cleanSearchStyles();
    void refreshNewFlag();
    bool getMainMenuNewFlag(int tab) const;
    bool getNewStateByRealType(int tab) const;

    Entry entry_ = Entry::Usual;
    int competitor_ = 0;
    int source_ = -1;  // the mission's; see judgetIsMissionState()
    bool isBoss_ = false;
    bool takingPhotos_ = false;

    Wardrobe wardrobe_;
    std::vector<int> suitIds_;  // those that the player has whole
    std::vector<int> lent_;     // in the bag while the novice is here
    int smallFace_ = 0;         // item id

    // What was asked for while an outfit was being saved: to save this one, and to leave.
    std::vector<int> nextOutfit_;
    bool leaves_ = false;

    FITTINGROOM_STATE state_ = kMainMenu, stateBeforeSearch_ = kMainMenu;
    int tab_ = 0, order_ = kNewestFirst, suit_ = 0;
    bool showsSearch_ = false, movingOut_ = false, movingIn_ = false;
    Clothes tabClothes_, shown_;        // the tab's, and what the styles or a search leave of them
    std::vector<int> newSubTypes_;      // of clothes that the player hasn't tried yet
    std::optional<Point> suitsOffset_;  // to which the list of suits returns

    Ui controls_, topBar_, back_, ok_, glow_, arenaBest_, search_, styleBadges_[2];
    Ui mainMenu_, accessoryMenu_, panel_, smallFigure_;
    std::vector<Ui> labelBars_;
    List<int> list_;  // of indexes: into the clothes, the suits or the backdrops, as the state says
};
