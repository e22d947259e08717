#pragma once

#include <string>
#include <vector>

#include "Classes/avatar/figure/heroShowLayer.h"
#include "Classes/core/Whereabouts.h"
#include "Classes/fitting/dressing/Occasion.h"
#include "Classes/fitting/dressing/Wardrobe.h"
#include "Classes/ui/List.h"

class Bone;
class Scene;
struct MissionInfo;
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

// The fitting room. OK saves the outfit of the player or the housekeeper, has a mission's model graded, or begins a
// duel:
//
//   FittingRoomScene::enter({.competitor = userId});
class FittingRoomScene : public heroShowLayer {
public:
    static constexpr int kSceneTag = 5, kTag = kFittingRoomTag;
    // Tabs count from 1. These three list no clothes; those after them are the accessories'.
    static constexpr int kAccessoryTab = 7, kSuitTab = 11, kBackdropTab = 12, kTabs = 18;

    static void enter(const Occasion& occasion = {});
    static Scene* scene(int competitorId);  // for the occasion that scripts have set
    static FittingRoomScene* create() { return make<FittingRoomScene>(Occasion::setByScripts(0)); }
    static FittingRoomScene* getFittingRoomScene();  // the one on stage, or null

    explicit FittingRoomScene(const Occasion& occasion) : occasion_(occasion) {}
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
    std::vector<int> getInUsedClothVec() const { return itemIdsOf(wardrobe_.worn()); }
    bool getSuitState(int suitId) const;  // whether all of it is worn

    void saveInfo();
    void changeClothesSuccess(const std::vector<int>& uniqueIds, const std::vector<int>& itemIds,
                              const std::vector<int>& types);
    void setScore();
    void saveHighScoreInfo(int score);  // for the outfit that was last sent to be graded
    void SetScoreMaxBtn() { arenaBest_.show(); }

    // ---- The lists
    void chooseType(int tab);
    void chooseType2(int tab);  // of the accessories
    void refreshLayerWithState(FITTINGROOM_STATE state);
    void backState();
    const Clothes& searchedClothes() const { return showsList() ? tabClothes_ : wardrobe_.all(); }
    void searchCallBack(const std::vector<int>& itemIds);
    void setIsShowSearingList(bool shown);

    virtual int getSeleceSuitId() const { return suit_; }  // whose parts are listed, or 0
    virtual void setSeleceSuitId(int suitId) { suit_ = suitId; }
    bool isSuitState() const { return tab_ == kSuitTab; }
    bool isSuitListState() const { return isSuitState() && suit_ == 0; }
    bool isSuitPartListState() const { return isSuitState() && suit_ != 0; }
    static std::vector<int> getCtypeByTag(int tab);  // its sub-types
    static int getTagByCtype(int subType);           // the tab's index, from 0
    static int getSecondMenuTagByIndex(int index);   // a sub-type of the accessories

    // Of the clothes that are listed; null, "" or 0 beyond them.
    clothesItemDetail* getClothInfoByIndex(int index) const;
    clothesItemDetail* getClothInfoById(int itemId) const;
    std::string getItemNameByIndex(int index) const { return listed(index, &clothesItemDetail::itemName); }
    std::string getIconNameByIndex(int index) const { return listed(index, &clothesItemDetail::iconName); }
    int getItemStarByIndex(int index) const { return listed(index, &clothesItemDetail::star); }
    int getItemUniqueIDByIndex(int index) const { return listed(index, &clothesItemDetail::uniqueID); }
    int getItemIdByIndex(int index) const { return listed(index, &clothesItemDetail::itemID); }
    bool getItemUseStateByIndex(int index) const { return listed(index, &clothesItemDetail::isInUse); }
    int getItemGetTimeByIndex(int index) const { return listed(index, &clothesItemDetail::getTime); }

    // ---- Pictures and lights
    void setPaiZhaoMode(bool on);  // while the player takes photos, the room's own controls are away
    Weak<Sprite> background;
    void RenderToTexture();                                // the figure alone, as "spinePicture.png"
    static Sprite* getHighlightSprite(Sprite* sprite);     // its shape in white
    void clothesChangeEff(const std::string& slot);        // a light on what hangs there
    static int judgeFrontOrBack(const std::string& slot);  // −1 behind the body, else 0
    static void showLight(Node* armature);
    void delaySetAttachment();  // the figure in its own size; what hangs there always has its own
    void delaySetMeshAttachment() { delaySetAttachment(); }
    static void removeTextures();  // that nobody shows

    void clickCloseBtn() { back_.enable(); }  // for the novice guide

private:
    template <class T>
    T listed(int index, T clothesItemDetail::*field) const {
        const auto* cloth = getClothInfoByIndex(index);
        return cloth ? cloth->*field : T();
    }

    static constexpr const char* kLightFile = "animation/huangzhuangguang/huangzhuangguang.ExportJson";
    enum class WayBack { Hub, Housekeeper, Home, Arena, Story };

    static Scene* sceneFor(const Occasion& occasion);
    WayBack findWayBack() const;
    const MissionInfo* missionInfo() const;  // null without a mission
    Model judgetIsMissionState();
    void refreshClothesItemDetailArray(Model model);
    void init2();
    void initTitle();
    void initMissionPartUI();
    void addTaskBar(const std::string& description);
    void getTaskName(std::string& name, std::string& description);
    void addButtons();
    Ui addButton(const std::string& picture, Point at, void (FittingRoomScene::*handler)());
    void addSearchButton();
    void addMissionButtons();
    void addDuelButtons();
    void addSmallFigure();
    void addLights();
    Ui freeLight();  // nothing while all 30 shine

    void sendToScore();
    void saveOutfit(const std::vector<int>& itemIds);
    void sendNextOutfit(float);
    void haveGraded(const Clothes& worn);
    void startDuel(const Clothes& worn);
    void saveStoryOutfit(const Clothes& worn);
    void finishNoviceMission(const Clothes& worn);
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
    void listPartsOfSuit();
    void TypeChangedCallBack();
    void cleanSearchStyles();
    void refreshNewFlag();
    bool getMainMenuNewFlag(int tab) const;
    bool getNewStateByRealType(int tab) const;

    const Occasion occasion_;
    WayBack wayBack_ = WayBack::Hub;
    bool takingPhotos_ = false;

    Wardrobe wardrobe_;
    std::vector<int> suitIds_;  // those that the player has whole, when they were listed
    std::vector<int> lent_;     // in the bag while the novice is here
    int smallFace_ = 0;         // item id

    // What was asked for while an outfit was being saved: to save this one, too, and to leave.
    std::vector<int> nextOutfit_;
    bool leaves_ = false;

    FITTINGROOM_STATE state_ = kMainMenu, stateBeforeSearch_ = kMainMenu;
    int tab_ = 0, order_ = kNewestFirst, suit_ = 0;
    bool showsSearch_ = false, movingOut_ = false, movingIn_ = false;
    Clothes tabClothes_, shown_;        // the tab's, and what the styles or a search leave of them
    std::vector<int> newSubTypes_;      // of clothes that the player hasn't tried yet
    std::optional<Point> suitsOffset_;  // to which the list of suits returns

    Ui controls_, topBar_, back_, buttons_, ok_, glow_, arenaBest_, search_, styleBadges_[2];
    Ui mainMenu_, accessoryMenu_, panel_, smallFigure_;
    std::vector<Ui> labelBars_;
    List<int> list_;  // of indexes: into the clothes, the suits or the backdrops, as the state says
};
