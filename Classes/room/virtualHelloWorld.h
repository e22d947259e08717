#pragma once

#include <string>
#include <vector>

#include "Classes/core/Property.h"
#include "Classes/room/RoomLinks.h"
#include "engine/base/Values.h"
#include "engine/draw/NineSlice.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Layer.h"

class ClippingNode;
class baseGroundItem;
class carpetItem;
class furnitureItemDetail;
class groundItem;
class virtualFurniture;
class virtualLuaFuncManager;
class virtualPlayer;
class wallItem;
struct FurnitureCopy;

// What the `subtype` of a piece of furniture makes of it; any other stands on the floor.
enum FurnitureSubtype {
    kWallpaperSubtype = 13,
    kFloorSubtype,
    kWindowSubtype,
    kDoorSubtype,
    kWallCharmSubtype,
    kCarpetSubtype
};

// A room with its furniture and avatars; every kind of room derives from it. Shows the room that MyTools describes.
class virtualHelloWorld : public Layer {
    LINK_PROPERTY(Ref, Array, FurnitureItemDetailArray)  // records of all that the owner has, placed or not
    LINK_PROPERTY(Ref, Array, SavedFIDArray)             // their copies, from the last refreshAllFurniture()

    // From back to front.
    LINK_PROPERTY(Weak, Layer, BackGroundLayer)
    LINK_PROPERTY(Weak, NineSlice, BGImage)
    LINK_PROPERTY(Weak, Layer, GroundLayer)
    LINK_PROPERTY(Weak, Layer, CarpetLayer)
    LINK_PROPERTY(Weak, Layer, WallLayer)
    LINK_PROPERTY(Weak, Layer, WallItemsLayer)
    LINK_PROPERTY(Weak, Layer, GroundItemsLayer)  // floor furniture and avatars
    LINK_PROPERTY(Weak, Sprite, OperatorPanel)

    LINK_PROPERTY(Ref, Array, GroundItemsArray)         // avatars and what stands on the floor itself, not on a desk
    LINK_PROPERTY(Ref, Array, VisibleGroundItemsArray)  // those of them on the screen, in depth order
    LINK_PROPERTY(Ref, Array, OtherPlayerArr)           // the housekeeper included
    PROPERTY(bool, ModePlace)                           // being decorated
    PROPERTY(bool, AddBgTiledMap)

public:
    static constexpr int kFirstWallLineTag = 21001, kLastWallLineTag = 21006;
    static constexpr int kItemButtonActionTag = 333, kSecondItemButtonActionTag = 334;

    virtualHelloWorld();
    ~virtualHelloWorld() override;
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void update(float seconds) override;  // what is on the screen, and its depth order

    virtualPlayer* getPlayer1() const { return player1_; }  // the player's own avatar
    void setPlayer1(virtualPlayer* avatar);
    virtualPlayer* getHouseKeeper() const { return houseKeeper_; }
    void setHouseKeeper(virtualPlayer* avatar);
    virtualLuaFuncManager* getLuaFuncManager() const { return luaFunctions_; }
    void setLuaFuncManager(virtualLuaFuncManager* manager);
    void registerLuaFunc(const std::string& /*name*/, const Method<>& /*handler*/) {}

    float getZoom() const { return getParent() ? getParent()->getScale() : 1; }
    Point convertTitlePosToNormalPos(Point tile) const;
    void timer_RemoveUnusedTexture(float seconds);

    // ---- Walls and floor
    virtual void createFurnitureLayers();
    virtual ClippingNode* create6PointCliper(Node* node);  // shows it only on the floor and the walls
    virtual void refreshWallLine();
    virtual void refreshFlowerWallLine() {}  // after that, in a couple's home
    virtual void refreshRoom();              // for a new room size
    virtual void setWallState(bool visible);
    // The record moves into this room, the one it replaces to storage.
    virtual void changeFloor(furnitureItemDetail* record);
    virtual void changeWallPaper(furnitureItemDetail* record);

    // ---- Furniture
    virtual void initFurnitureData();    // adds the owner's records
    virtual void refreshAllFurniture();  // adds a piece for each record of this room
    void addRecords(const std::vector<FurnitureCopy>& furniture, bool partnerOwned = false);
    virtualFurniture* addFurniture(furnitureItemDetail* record);  // null for wallpaper and floors
    furnitureItemDetail* findRecord(int uniqueId) const;
    virtual groundItem* getGroundItem(int uniqueId);
    void forgetGroundItem(const baseGroundItem* item);  // in both arrays; the node stays

    // ---- Depth
    virtual bool isAZOrderHigh(baseGroundItem* a, baseGroundItem* b, const std::string& axis);  // "x" or "y"
    virtual void bubbleSort();                                                                  // all ground items
    static void refreshView(virtualHelloWorld* room);                                           // the visible ones
    void threadStart_refreshView() { refreshView(this); }
    void cleanVisibleArray() { getVisibleGroundItemsArray()->removeAll(); }

    // ---- Avatars
    virtual virtualPlayer* onlyCreatePlayer();
    virtual void initPlayerData();
    virtual void refreshAllPlayer();
    // Not while the room is being decorated.
    virtual void initNewPlayer(int userId, int x, int y, const std::vector<int>& clothUniqueIds,
                               const std::vector<int>& clothIds, const std::vector<int>& clothStates,
                               const std::string& name, int titleId, int vipLevel);
    virtual void deletePlayer(int userId);
    virtual virtualPlayer* createPlayer(int userId, const std::string& name, int titleId, int vipLevel, Point tile,
                                        bool isPlayer, const std::vector<int>& clothUniqueIds,
                                        const std::vector<int>& clothIds, const std::vector<int>& clothStates);
    virtual void createSelf();
    virtual void createHouseKeeper();
    virtual virtualPlayer* createOtherPlayerWithId(int userId);
    virtual virtualPlayer* getPlayer(int userId);
    void removeCharacter(virtualPlayer* avatar);  // from the layer and from every array
    virtual bool judgePlayerVisible(virtualPlayer* avatar);

    bool checkIsWalkable(Point tile);
    bool compareIsMovePath(virtualPlayer* avatar, Point tile);
    Point getRandomCanPlaceTiledPoint();
    Point getNearest0CanPlaceTiledPoint();

    // ---- Decorating
    void createFurnitureControllerPanel();
    void showOperatorPanel(Point position, bool canPlace);
    void hideOperatorPanel();
    virtualFurniture* getLiftedItem() const;  // or null
    bool canTouch(Object* item);              // while one is lifted, only that
    // Its layer comes to the front; every other piece goes back to its place, or to storage if it never had one.
    void beginEditing(virtualFurniture* item);
    void endEditing();                                                  // likewise, of all
    void raiseItemLayer(const Node* layer);                             // null: all at their usual depth
    void recoverAllItems(const virtualFurniture* exception = nullptr);  // what stands on that is left alone too

    void rotateSelectedGroundItem(Object* sender);
    void rotateSelectedCarpetItem();
    void removeSelectedItem(Object* sender);
    void placeSelectedGroundItem(Object* sender);
    void removeSelectedGI(groundItem* item);
    void removeSelectedCI(carpetItem* item);
    void removeSelectedWI(wallItem* item);

    // ---- Bubbles that invite the player to use a piece
    virtual void showRandomGroundItemButton();
    virtual void showGroundItemButton(int interactionType);
    virtual void removeGroundItemButton(int interactionType);
    virtual void removeAllGroundItemButton();
    void offerGroundItemButtons();  // a random one now, and one more in half a minute

private:
    Layer* addClippedLayer(int z, int tag);
    void takeOverSurface(furnitureItemDetail* record);
    bool refreshVisibleItems();
    bool takeZOrderRequests();
    void drawOnTheirFurniture();

    InRoom<virtualPlayer> player1_, houseKeeper_;
    Ref<virtualLuaFuncManager> luaFunctions_;
    std::vector<virtualPlayer*> posing_;  // within one update
};
