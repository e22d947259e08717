#pragma once

#include <string>
#include <vector>

#include "Classes/room/baseGroundItem.h"

class Armature;
class Integer;
class groundItem;

// Somebody in a room.
class virtualPlayer : public baseGroundItem {
    PROPERTY(int, UserID)
    PROPERTY(std::string, Name)
    PROPERTY(Point, FinalRecordTiledPoint)   // where its walk ends
    PROPERTY(groundItem*, TargetGroundItem)  // the furniture it uses

public:
    // Walks as the server says.
    virtual void netCallbackPlayerLogic(Point target, groundItem* furniture, bool flag);
    virtual void otherFollowPlayer(virtualPlayer* leader);
    void setClothesData(const std::vector<int>& uniqueIds, const std::vector<int>& states,
                        const std::vector<int>& itemIds);
    void setHouseKeeperClothesData(const std::vector<int>& itemIds);

    virtual void playAnimationZuoXia(Node* avatar, Integer* seat);    // sits
    virtual void playAnimationShuiJiao(Node* avatar, Integer* seat);  // sleeps
    virtual void playAnimationXiZao(Node* avatar, Integer* seat);     // bathes
    virtual void playAnimationHuXi();                                 // stands and breathes
    virtual void playAnimationGaoXing();                              // cheers
    virtual void playAnimationJiZhang(int direction);                 // high five, direction 0 to 8

    virtual void showMoneyAdd(int amount);
    virtual void showHeartAdd();
    virtual void showDialog(const std::string& text, float seconds);
    virtual void refreshZOrder();

    std::string getZouLuZhengmian() const;  // names of the walking movements, front…
    std::string getZouluBeimian() const;    // … and back
    Armature* getSkeleton() const;
    Armature* getShownSkeleton() const;
    bool isInFurniturePose() const;
    void playerLogic(Point target, groundItem* item, bool flag);
    void showButton(const std::string& picture);
    PROPERTY(bool, NeedRefreshZOrder)
};
