#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/base/Object.h"

// What is known of a player.
class _strPlayerInfo : public Object {
public:
    std::string nick, default_room_name, greeting, steward_nick;
    int userId = 0, sex = 0, gold = 0, diamond = 0, exp = 0, power = 0, default_room_id = 0, room_password = 0;
    int title = 0, consortia = 0, birthday = 0, vip = 0, popularity = 0, renqi = 0, last_achievement = 0;
    int isfirend = 0, isforbid = 0, cpUserId = 0, isReqCp = 0, plant_pot_num = 0;
    std::vector<int> item_id_vec, item_count_vec;
    std::vector<int> clothUidVec, clothIdVec, clothStateVec;
    std::vector<int> furn_uid_vec, furn_id_vec, furn_state_vec;
    std::vector<int> skill_id, skill_quality, skill_level, skill_pos, skill_unlock_time;

    const std::vector<int>& getClothUidVec() const { return clothUidVec; }
    const std::vector<int>& getClothIdVec() const { return clothIdVec; }
    const std::vector<int>& getClothStateVec() const { return clothStateVec; }
};

// What a request for profiles is for. The reply tells it again, and its handler goes on from there.
enum ProfileUse : int {
    kShowProfile = 0,
    kOnlyRemember = 1,
    kForContactList = 2,
    kForMessageBoard = 3,
    kForVisitList = 4,
    kForRandomVisit = 5,
    kForParting = 6,  // from the partner
    kForLoveTasks = 7,
    kForCoupleInfo = 8,
    kForPartnerList = 9,  // friends to become a couple with
    kEnterPartnersHome = 10,
    kEnterPartnersRoom = 11,
    kForCourtyards = 12,
    kShowOwnCard = 13,
    kForChatPanel = 14,
    kShowCard = 15,
    kEnterHome = 16,
    kShowCandidate = 20,
    kForRecommended = 100,  // and the slot on the friends screen, 0 to 7
};

// Remembers the players whose profiles have been seen.
class playerInfoDat {
public:
    static playerInfoDat* getInstance();

    bool hasPlayerInfoByUserId(int userId) const { return players_.contains(userId); }
    _strPlayerInfo* getPlayerInfoByUserId(int userId) const;  // null when not known
    void addPlayerInfo(const _strPlayerInfo* info);           // copied
    void removePlayerInfoByUserId(int userId) { players_.erase(userId); }
    void showPlayerInfoByUserId(int userId);
    void showPlayerInfoByUserNick(const std::string& nick);
    void createPlayerInfoLayerByUseId(int userId, int touchPriority);
    int getConstellationId(long seconds) const;  // 1 Aries to 12 Pisces; 0: no date

    // Flowers are given once a day to each player.
    void addPlayerToSendFlawerList(int userId);
    void refreshGiveFlowerShow();
    int TotalSendFlowerLimit = 0;
    void setTotalSendFlowerLimit(int count) { TotalSendFlowerLimit = count; }

    // Of the player's own profile.
    void modifyGreen(const std::string& greeting);
    void modifyTitle(int titleId);

private:
    std::map<int, Ref<_strPlayerInfo>> players_;
    std::vector<int> flowersGivenTo_;
};
