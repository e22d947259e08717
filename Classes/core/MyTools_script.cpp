/*
 * Opens the player's data to scripts: the item type strMyToolItem and the large MyTools object
 * with its bag, people, rooms, story and session. A script gets MyTools from GetInstance, changes
 * it through methods and variables, and reads its records as columns. The records are lists of
 * structs in C++; small templates turn one field of each into a separate list, so the same index
 * in sibling columns means the same record. Static and free functions are wrapped to take the
 * object first, which lets scripts call them like methods.
 */
#include "Classes/core/Clock.h"
#include "Classes/core/MyTools.h"
#include "Classes/core/RichTextLabel.h"
#include "Classes/core/Text.h"
#include "Classes/core/commonDataManager.h"
#include "engine/anim/Skeleton.h"
#include "engine/base/Values.h"
#include "engine/draw/RichText.h"
#include "engine/scene/Node.h"
#include "engine/script/Binder.h"

namespace {

// Plain functions that scripts call on the player: tools:split("a,b", ",").
template <auto F, class R, class... P>
R callPlain(MyTools&, P... p) {
    // The object is there for the colon call and goes unused. P holds F's exact parameter types,
    // so the cast passes each argument as F declares it: a reference stays one, and an rvalue
    // reference, which the named p would no longer bind to, becomes one again.
    return F(static_cast<P>(p)...);
}
// The lambda is called on the spot with F, so that the compiler reads R and P from the pointer's
// type; the result is the address of the matching callPlain. An int(int) function comes out as
// int(MyTools&, int). F must name a single function, because an auto parameter can't pick among
// overloads; those need a lambda that spells out the call.
template <auto F>
constexpr auto plain = []<class R, class... P>(R (*)(P...)) { return &callPlain<F, R, P...>; }(F);

// One field of every record, as a list of its own. What scripts do with it doesn't reach the records.
template <auto List, auto Field>
auto column(const MyTools& tools) {
    // List may be a pointer to a data member, like &MyTools::friends, or a function that takes the
    // object, like clothes below; std::invoke copes with both.
    const auto& records = std::invoke(List, tools);
    // Reading a field of a const record gives, say, const int&, which a vector can't hold, hence
    // remove_cvref. decltype doesn't evaluate its operand, so begin() isn't dereferenced here even
    // when there are no records.
    std::vector<std::remove_cvref_t<decltype(std::invoke(Field, *records.begin()))>> values;
    // Order and duplicates are kept, since scripts match columns by position. Friends {7, 50} and
    // {9, 20}, taken as user id and intimacy, give {7, 9} and {50, 20}.
    for (const auto& record : records) values.push_back(std::invoke(Field, record));
    // The list is a snapshot. Once a record is added or removed, columns fetched earlier no longer
    // line up with new ones, so columns that belong together have to be read again together.
    return values;
}

// The same of the clothes of everybody in the scene.
template <auto Field>
std::vector<std::vector<int>> clothesOfUsers(const MyTools& tools) {
    std::vector<std::vector<int>> lists;
    for (const auto& user : tools.roomUsers) {
        // Added before the clothes are looked at, so that someone without any still takes up a
        // place and the lists stay in step with sc_userList_userid_arr. A user with uids 11 and 12
        // and one with none give {{11, 12}, {}}. The reference holds only until the next
        // emplace_back, which may move the lists.
        auto& list = lists.emplace_back();
        for (const auto& copy : user.clothes) list.push_back(copy.*Field);
    }
    return lists;
}

// For scripts that expect an engine Array. It holds objects, so each number gets an Integer of its
// own; an empty list gives an Array without entries.
Array* asObjects(const std::vector<int>& numbers) {
    auto* objects = Array::create();
    for (int number : numbers) objects->add(Integer::create(number));
    return objects;
}

// Field has to be an int, because asObjects takes a vector<int>. Text needs a function of its own,
// as the message ids of friend requests do further down.
template <auto List, auto Field>
Array* columnObjects(const MyTools& tools) {
    return asObjects(column<List, Field>(tools));
}

// Item ids of an outfit. All of it is being worn.
Array* wornIds(const Outfit& outfit) {
    // These are item ids, not the uids that tell two copies of an item apart, so they can't point
    // a script to a particular copy.
    auto* ids = Array::create();
    for (const auto& copy : outfit) ids->add(Integer::create(copy.itemId));
    return ids;
}

// Shorter lists of ids and states leave the rest at 0.
void addUser(MyTools& tools, int userId, int x, int y, const std::string& name, int vip, int titleId,
             const std::vector<int>& uids, const std::vector<int>& clothIds, const std::vector<int>& states,
             int furnitureUid, int seat) {
    // The values go in by position and must follow the order of RoomUser's fields; swapping two
    // neighbouring ints would still compile. The {} leaves the clothes empty for the loop below.
    RoomUser user{userId, x, y, name, vip, titleId, {}, furnitureUid, seat};
    auto at = [](const std::vector<int>& list, std::size_t i) { return i < list.size() ? list[i] : 0; };
    // uids alone decides how many pieces there are. With uids {5, 6, 7}, ids {101, 102} and states
    // {1}, they are {5, 101, 1}, {6, 102, 0} and {7, 0, 0}. Ids and states beyond the length of
    // uids are ignored.
    for (std::size_t i = 0; i < uids.size(); ++i) user.clothes.push_back({uids[i], at(clothIds, i), at(states, i)});
    tools.userListAdd(std::move(user));
}

// These three serve as the List argument of column. The lists sit inside tools.bag, and a single
// member pointer on MyTools can't reach a member of a member. Returning a reference keeps a column
// from copying the whole list first.
const Outfit& clothes(const MyTools& tools) { return tools.bag.clothes; }
const std::vector<FurnitureCopy>& furniture(const MyTools& tools) { return tools.bag.furniture; }
const std::vector<ItemCount>& items(const MyTools& tools) { return tools.bag.items; }

}  // namespace

BIND(core) {
    // The fields cover what the bag's records hold between them: count as in ItemCount, state and
    // getTime as in ClothCopy, room, x, y and ori as in FurnitureCopy. They are bound as
    // variables, so a script can write them on the object it holds.
    module.type<strMyToolItem>("strMyToolItem", base<Object>)
        .constructor<>()
        .function<&strMyToolItem::create>("create")
        .method<&strMyToolItem::initCommonInfo>("initCommonInfo")
        .method<&strMyToolItem::initClothInfo>("initClothInfo")
        .method<&strMyToolItem::initFurnitureInfo>("initFurnitureInfo")
        .method<&strMyToolItem::initWithInfo>("initWithInfo")
        .variable<&strMyToolItem::uid>("uid")
        .variable<&strMyToolItem::itemId>("itemId")
        .variable<&strMyToolItem::count>("count")
        .variable<&strMyToolItem::isNew>("isNew")
        .variable<&strMyToolItem::state>("state")
        .variable<&strMyToolItem::getTime>("getTime")
        .variable<&strMyToolItem::room>("room")
        .variable<&strMyToolItem::x>("x")
        .variable<&strMyToolItem::y>("y")
        .variable<&strMyToolItem::z>("z")
        .variable<&strMyToolItem::ori>("ori");
}

// Settings, texts, times and the device.
static void bindHelpers(lua::Type<MyTools>& type) {
    // plain suits functions that need nothing from the object and no conversion. The lambdas do a
    // little work in between: getCCStringForKey wraps its text in a String object, add_time takes
    // such a String and treats a null one as empty text, and getRichTextSize answers 0 for null
    // instead of reading through it.
    type.method<plain<&MyTools::getIntegerForKey>>("getIntegerForKey")
        .method<plain<&MyTools::setIntegerForKey>>("setIntegerForKey")
        .method<[](MyTools&, const std::string& key) { return String::create(MyTools::getCCStringForKey(key)); }>(
            "getCCStringForKey")
        .method<plain<&MyTools::setCCStringForKey>>("setCCStringForKey")
        .method<plain<&msNow>>("msNow")
        .method<plain<&get_date_now>>("get_date_now")
        .method<[](MyTools&, const String* time, int minutes) { return add_time(time ? time->value : "", minutes); }>(
            "add_time")
        .method<plain<&DiffTime>>("DiffTime")
        .method<plain<&split>>("split")
        .method<plain<&splitToVec>>("splitToVec")
        .method<[](MyTools&, std::string& text, const std::string& from, const std::string& to) {
            return replace_all(text, from, to);
        }>("replace_all", returnsTexts)
        .method<plain<&splitStringWithLineLength>>("splitStringWithLineLength")
        .method<[](MyTools&, const std::string& text, int at) { return IsTextUTF8(text, at); }>("IsTextUTF8",
                                                                                                returnsTexts)
        .method<[](MyTools&, const std::string& text, Node* parent, Point anchor, Point position, Size size,
                   Color3 color, float fontSize, Color3 strokeColor, float strokeWidth, int zOrder, bool adapt,
                   bool centerX, bool centerY) {
            // The braces build the style by position. Its last three values are all bool, so a
            // swap would compile unnoticed. Scripts pass zOrder before adapt, but here it goes
            // last. Nothing is returned, so the script gets no handle to the label.
            createRichTextLabel(text, parent, anchor, position, size,
                                {color, fontSize, strokeColor, strokeWidth, adapt, centerX, centerY}, zOrder);
        }>("createRichTextLabel")
        .method<[](MyTools&, const RichText* text) { return text ? text->elementCount() : 0; }>("getRichTextSize")
        .method<plain<&MyTools::getDeviceID>>("getDeviceID")
        .method<plain<&MyTools::playVideo>>("playVideo")
        .method<plain<&MyTools::stopVideo>>("stopVideo")
        .method<plain<&MyTools::getRandomName>>("getRandomName")
        .method<[](MyTools&, const std::string&) -> Node* { return nullptr; }>("getNodeFromMap");
}

static void bindPlayer(lua::Type<MyTools>& type) {
    // setExp is registered once with the total alone and once with the gain as well. Each lambda
    // fixes one argument count, since a member pointer carries no default arguments and can't
    // stand for two overloads. powerValue is a bare variable: writing it stores the number without
    // running setPowerNum or addPowerNum.
    type.method<plain<&MyTools::getSelfSex>>("getSelfSex")
        .method<plain<&MyTools::getSelfUserId>>("getSelfUserId")
        .method<plain<&MyTools::isSelfUserId>>("isSelfUserId")
        .method<plain<&MyTools::setPlayerNick>>("setPlayerNick")
        .method<&MyTools::userTitleChanged>("userTitleChanged")
        .variable<&MyTools::titleId>("titleId")
        .method<&MyTools::getSelfLevel>("getSelfLevel")
        .method<&MyTools::getSelfMaxPower>("getSelfMaxPower")
        .method<&MyTools::isPowerEnough>("isPowerEnough")
        .method<&MyTools::update>("update")
        .method<&MyTools::setMoney>("setMoney")
        .method<&MyTools::setDiamond>("setDiamond")
        .method<&MyTools::setPowerNum>("setPowerNum")
        .method<[](MyTools& tools, int total) { tools.setExp(total); }>("setExp")
        .method<[](MyTools& tools, int total, int gained) { tools.setExp(total, gained); }>("setExp")
        .method<&MyTools::addMoney>("addMoney")
        .method<&MyTools::addDiamond>("addDiamond")
        .method<&MyTools::addPowerNum>("addPowerNum")
        .method<plain<&MyTools::getUserLevel>>("getUserLevel")
        .method<plain<&MyTools::getUserLastExp>>("getUserLastExp")
        .method<plain<&MyTools::getNeedExpbyLevel>>("getNeedExpbyLevel")
        .method<plain<&MyTools::getNowLevelExp>>("getNowLevelExp")
        .variable<&MyTools::powerValue>("powerValue")
        .variable<&MyTools::hasschedule>("hasschedule");
}

// Columns with a common prefix share their index: position i of sc_myClothesUniqueID,
// sc_myClothesID and sc_myClothesState is one copy. The sc_myFurniture columns read the bag and
// the sc_nowFurniture ones read nowFurniture, so an index from one group means nothing in the
// other.
static void bindBag(lua::Type<MyTools>& type) {
    // The getter of virtualItem spells out its reference type, because a lambda would otherwise
    // return the map by value. It hands out the bag's own map, where the columns build new lists.
    // The two InUsed lambdas differ only in the outfit they pick, the player's or the
    // housekeeper's.
    type.method<&MyTools::getItemNum>("getItemNum")
        .method<&MyTools::haveItem>("haveItem")
        .method<&MyTools::delItem>("delItem")
        .method<&MyTools::addItems>("addItems")
        .method<&MyTools::addItem>("addItem")
        .method<&MyTools::addItemsWithArray>("addItemsWithArray")
        .method<&MyTools::addItemForLua>("addItemForLua")
        .method<&MyTools::popItemForLua>("popItemForLua")
        .method<&MyTools::setItemNewFlag>("setItemNewFlag")
        .method<&MyTools::getItemNewFlag>("getItemNewFlag")
        .method<&MyTools::isItemNewFlagExist>("isItemNewFlagExist")
        .method<&MyTools::getItemGetTime>("getItemGetTime")
        .method<&MyTools::getItemGetTimeByItemId>("getItemGetTimeByItemId")
        .method<&MyTools::addcommonItemWithNum>("addcommonItemWithNum")
        .method<&MyTools::rediusCommonItemWithNum>("rediusCommonItemWithNum")
        .method<&MyTools::addVirtualItemWithNum>("addVirtualItemWithNum")
        .method<&MyTools::getAttributeItemNum>("getAttributeItemNum")
        .method<&MyTools::cleanAllCommonItems>("cleanAllCommonItems")
        .method<&MyTools::setClothesUniqueIDStartNumber>("setClothesUniqueIDStartNumber")
        .method<&MyTools::getClothesUniqueID>("getClothesUniqueID")
        .method<&MyTools::getClothesUniqueRecord>("getClothesUniqueRecord")
        .method<&MyTools::addCloth>("addCloth")
        .method<&MyTools::rediusCloth>("rediusCloth")
        .method<&MyTools::cleanAllClothes>("cleanAllClothes")
        .method<&MyTools::fixClothState>("fixClothState")
        .method<&MyTools::getClothUnUsedNum>("getClothUnUsedNum")
        .method<&MyTools::getSelfInUsedCloth>("getSelfInUsedCloth")
        .method<[](const MyTools& tools) { return wornIds(tools.bag.worn); }>("getINGmyClothesIDInUsed")
        .method<[](const MyTools& tools) { return wornIds(tools.bag.wornByHousekeeper); }>("getINGhouseClothesIDInUsed")
        .method<&MyTools::isClothExist>("isClothExist")
        .method<&MyTools::addFurniture>("addFurniture")
        .method<&MyTools::rediusFurniture>("rediusFurniture")
        .method<&MyTools::cleanAllFurniture>("cleanAllFurniture")
        .method<&MyTools::cleanNowFurniture>("cleanNowFurniture")
        .method<&MyTools::addNowFurnitureLua>("addNowFurnitureLua")
        .method<&MyTools::printAllFurniture>("printAllFurniture")
        .method<&MyTools::changeFurnitureUid>("changeFurnitureUid")
        .method<&MyTools::isFurnitureExist>("isFurnitureExist")
        .method<&MyTools::setFurnitureUniqueIDStartNumber>("setFurnitureUniqueIDStartNumber")
        .method<&MyTools::getFurnitureUniqueID>("getFurnitureUniqueID")
        .method<&MyTools::getFurnitureUniqueIDRecord>("getFurnitureUniqueIDRecord")
        .method<plain<&MyTools::isCommon_data>>("isCommon_data")
        .method<&MyTools::cleanSkills>("cleanSkills")
        .variable<&MyTools::commentData_Map>("commentData_Map")
        .readOnly<[](MyTools& tools) -> std::map<int, int>& { return tools.bag.virtualItem; }>("virtualItem")
        .readOnly<column<items, &ItemCount::itemId>>("sc_myItemsID")
        .readOnly<column<items, &ItemCount::count>>("sc_myItemsCount")
        .readOnly<column<clothes, &ClothCopy::uid>>("sc_myClothesUniqueID")
        .readOnly<column<clothes, &ClothCopy::getTime>>("sc_myClothesGetTime")
        .readOnly<column<clothes, &ClothCopy::itemId>>("sc_myClothesID")
        .readOnly<column<clothes, &ClothCopy::state>>("sc_myClothesState")
        .readOnly<column<furniture, &FurnitureCopy::uid>>("sc_myFurnitureUniqueID")
        .readOnly<column<furniture, &FurnitureCopy::itemId>>("sc_myFurnitureID")
        .readOnly<column<furniture, &FurnitureCopy::room>>("sc_myFurnitureRoom")
        .readOnly<column<furniture, &FurnitureCopy::x>>("sc_myFurnitureTiledPointX")
        .readOnly<column<furniture, &FurnitureCopy::y>>("sc_myFurnitureTiledPointY")
        .readOnly<column<furniture, &FurnitureCopy::ori>>("sc_myFurnitureNowOrientation")
        .readOnly<column<&MyTools::nowFurniture, &FurnitureCopy::uid>>("sc_nowFurnitureUniqueID")
        .readOnly<column<&MyTools::nowFurniture, &FurnitureCopy::itemId>>("sc_nowFurnitureID")
        .readOnly<column<&MyTools::nowFurniture, &FurnitureCopy::room>>("sc_nowFurnitureRoom")
        .readOnly<column<&MyTools::nowFurniture, &FurnitureCopy::x>>("sc_nowFurnitureTiledPointX")
        .readOnly<column<&MyTools::nowFurniture, &FurnitureCopy::y>>("sc_nowFurnitureTiledPointY")
        .readOnly<column<&MyTools::nowFurniture, &FurnitureCopy::ori>>("sc_nowFurnitureNowOrientation")
        .readOnly<column<&MyTools::skills, &OwnedSkill::id>>("sc_skillID_Vec")
        .readOnly<column<&MyTools::skills, &OwnedSkill::quality>>("sc_skillNowQuality_Vec")
        .readOnly<column<&MyTools::skills, &OwnedSkill::level>>("sc_skillNowLevel_Vec")
        .readOnly<column<&MyTools::skills, &OwnedSkill::slot>>("sc_skillNowSlot_Vec");
}

// Friends, black list and requests come in two forms: the getSC methods answer an engine Array of
// objects, the sc_ properties a plain list. Both follow the order of the same records, so an index
// from one fits the other as long as nothing changes between the reads.
static void bindPeople(lua::Type<MyTools>& type) {
    // Some script names differ from the C++ ones: cleanAllFriendsListData calls clearFriendList,
    // and sc_userList_nowInteractionFurniture_extra_arr holds the seat. Searching the class for
    // the script's name finds nothing in such cases.
    type.method<&MyTools::addFriendsData>("addFriendsData")
        .method<&MyTools::removeFriendsData>("removeFriendsData")
        .method<&MyTools::isMyFriend>("isMyFriend")
        .method<&MyTools::clearFriendList>("cleanAllFriendsListData")
        .method<&MyTools::setAllFriendsListNeedDeleteDataTo0>("setAllFriendsListNeedDeleteDataTo0")
        .method<&MyTools::getFriendsListNeedDeleteDataNumber>("getFriendsListNeedDeleteDataNumber")
        .method<&MyTools::getFriendsListNeedDeleteDataWithIndex>("getFriendsListNeedDeleteDataWithIndex")
        .method<&MyTools::setFriendsListNeedDeleteDataWithIndex>("setFriendsListNeedDeleteDataWithIndex")
        .method<columnObjects<&MyTools::friends, &Friend::userId>>("getSCFriendsListUseridArr")
        .method<columnObjects<&MyTools::friends, &Friend::intimacy>>("getSCFriendsListIntimacyArr")
        .method<columnObjects<&MyTools::friends, &Friend::onlineState>>("getSCFriendsListOnlineStateArr")
        .method<&MyTools::addBlackListData>("addBlackListData")
        .method<&MyTools::removeBlackListData>("removeBlackListData")
        .method<&MyTools::isInblackList>("isInblackList")
        .method<columnObjects<&MyTools::blackList, &Friend::userId>>("getSCBlackListUseridArr")
        .method<columnObjects<&MyTools::blackList, &Friend::intimacy>>("getSCBlackListIntimacyArr")
        .method<columnObjects<&MyTools::blackList, &Friend::onlineState>>("getSCBlackListOnlineStateArr")
        .method<&MyTools::removeAddFriendListData>("removeAddFriendListData")
        .method<columnObjects<&MyTools::friendRequests, &FriendRequest::userId>>("getSCAddFriendListUseridArr")
        .method<[](const MyTools& tools) {
            // A message id is text and needs a String where columnObjects would make an Integer.
            // The order is that of getSCAddFriendListUseridArr, so the same index in both belongs
            // to one request.
            auto* ids = Array::create();
            for (const auto& request : tools.friendRequests) ids->add(String::create(request.messageId));
            return ids;
        }>("getSCAddFriendListMsgidArr")
        .readOnly<column<&MyTools::friends, &Friend::userId>>("sc_friendsList_userid_arr")
        .readOnly<column<&MyTools::friends, &Friend::intimacy>>("sc_friendsList_intimacy_arr")
        .readOnly<column<&MyTools::friends, &Friend::onlineState>>("sc_friendsList_onlineState_arr")
        .readOnly<column<&MyTools::friends, &Friend::needDelete>>("sc_friendsList_needDelete_arr")
        .readOnly<column<&MyTools::friendRequests, &FriendRequest::userId>>("sc_addFriendList_userid_arr")
        .readOnly<column<&MyTools::friendRequests, &FriendRequest::messageId>>("sc_addFriendList_msgid_arr")
        .readOnly<column<&MyTools::blackList, &Friend::userId>>("sc_blackList_userid_arr")
        .readOnly<column<&MyTools::blackList, &Friend::intimacy>>("sc_blackList_intimacy_arr")
        .readOnly<column<&MyTools::blackList, &Friend::onlineState>>("sc_blackList_onlineState_arr")

        .method<addUser>("userListAdd")
        .method<[](MyTools& tools, int userId, int x, int y, const std::string& name, int vip, int titleId,
                   const Array* uids, const Array* clothIds, const Array* states, int furnitureUid, int seat) {
            // For callers that hold engine Arrays: toNumbers turns each into a vector and addUser
            // does the rest, so short id and state lists are filled up with 0 here too. A new
            // value for a user has to go into both signatures.
            addUser(tools, userId, x, y, name, vip, titleId, toNumbers(uids), toNumbers(clothIds), toNumbers(states),
                    furnitureUid, seat);
        }>("userListAddLua")
        .method<&MyTools::userListDelete>("userListDelete")
        .method<&MyTools::userListClean>("userListClean")
        .readOnly<[](MyTools& tools) { return tools.roomUsers.size(); }>("sc_userList_count")
        .readOnly<column<&MyTools::roomUsers, &RoomUser::userId>>("sc_userList_userid_arr")
        .readOnly<column<&MyTools::roomUsers, &RoomUser::x>>("sc_userList_x_arr")
        .readOnly<column<&MyTools::roomUsers, &RoomUser::y>>("sc_userList_y_arr")
        .readOnly<column<&MyTools::roomUsers, &RoomUser::name>>("sc_userList_Name_arr")
        .readOnly<column<&MyTools::roomUsers, &RoomUser::vip>>("sc_userList_vip_arr")
        .readOnly<column<&MyTools::roomUsers, &RoomUser::titleId>>("sc_userList_TitleId_arr")
        .readOnly<column<&MyTools::roomUsers, &RoomUser::furnitureUid>>("sc_userList_nowInteractionFurniture_uid_arr")
        .readOnly<column<&MyTools::roomUsers, &RoomUser::seat>>("sc_userList_nowInteractionFurniture_extra_arr")
        .readOnly<clothesOfUsers<&ClothCopy::uid>>("sc_userList_nowClothesUniqueID_arr")
        .readOnly<clothesOfUsers<&ClothCopy::itemId>>("sc_userList_nowClothesID_arr")
        .readOnly<clothesOfUsers<&ClothCopy::state>>("sc_userList_nowClothesState_arr")
        .variable<&MyTools::sc_npc_tasksID>("sc_npc_tasksID")

        .variable<&MyTools::sc_playerInfo_account>("sc_playerInfo_account")
        .variable<&MyTools::sc_playerInfo_sex>("sc_playerInfo_sex")
        .variable<&MyTools::sc_playerInfo_Exp>("sc_playerInfo_Exp")
        .variable<&MyTools::sc_playerInfo_Name>("sc_playerInfo_Name")
        .variable<&MyTools::sc_playerInfo_Descirbe>("sc_playerInfo_Descirbe")
        .readOnly<column<&MyTools::playerInfoClothes, &ClothCopy::uid>>("sc_playerInfo_uid_arr")
        .readOnly<column<&MyTools::playerInfoClothes, &ClothCopy::itemId>>("sc_playerInfo_id_arr")
        .readOnly<column<&MyTools::playerInfoClothes, &ClothCopy::state>>("sc_playerInfo_state_arr")
        .variable<&MyTools::publicPlayerId>("publicPlayerId");
}

// The world questions are methods and are worked out or looked up by MyTools on each call. The
// sc_now values are variables and hold whatever C++ or a script wrote last.
static void bindRooms(lua::Type<MyTools>& type) {
    // Some columns of homeList are named apart from their fields: sc_homeList_nowPeopleNumber_arr
    // is visitors and sc_homeList_name_arr is roomName. sc_homeList_userName is a list too,
    // although it lacks the ending _arr. sc_homeList_count reads the size directly, which spares
    // building a column just to count.
    type.method<&MyTools::getWorldType>("getWorldType")
        .method<&MyTools::isNoviceWorld>("isNoviceWorld")
        .method<&MyTools::isMissionWorld>("isMissionWorld")
        .method<&MyTools::isRoomWorld>("isRoomWorld")
        .method<&MyTools::isCPRoomWorld>("isCPRoomWorld")
        .method<&MyTools::isNPCRoomWorld>("isNPCRoomWorld")
        .method<&MyTools::isPublicWorld>("isPublicWorld")
        .method<&MyTools::isTingYuanWorld>("isTingYuanWorld")
        .method<&MyTools::isAreanWorld>("isAreanWorld")
        .variable<&MyTools::fittingRoomWorld>("fittingRoomWorld")
        .variable<&MyTools::fittingRoomMission>("fittingRoomMission")
        .variable<&MyTools::fittingRoomSex>("fittingRoomSex")
        .variable<&MyTools::fittingRoomType>("fittingRoomType")
        .variable<&MyTools::sc_nowUserID>("sc_nowUserID")
        .variable<&MyTools::sc_nowUserSex>("sc_nowUserSex")
        .variable<&MyTools::sc_nowUserName>("sc_nowUserName")
        .variable<&MyTools::sc_nowRoomUserName>("sc_nowRoomUserName")
        .variable<&MyTools::sc_nowHousekeeperName>("sc_nowHousekeeperName")
        .variable<&MyTools::sc_nowUserHouseKeeperClothesArr>("sc_nowUserHouseKeeperClothesArr")
        .method<&MyTools::cleanSCNowUserHouseKeeperClothesArr>("cleanSCNowUserHouseKeeperClothesArr")
        .variable<&MyTools::sc_nowRoomID>("sc_nowRoomID")
        .variable<&MyTools::sc_nowRoomName>("sc_nowRoomName")
        .variable<&MyTools::sc_hutRoomName>("sc_hutRoomName")
        .variable<&MyTools::sc_nowRoomScale>("sc_nowRoomScale")
        .variable<&MyTools::sc_nowRoomPopularity>("sc_nowRoomPopularity")
        .variable<&MyTools::sc_nowUserUnlockedRoom>("sc_nowUserUnlockedRoom")
        .variable<&MyTools::sc_defaultRoomID>("sc_defaultRoomID")
        .variable<&MyTools::popularityFlag>("popularityFlag")
        .method<&MyTools::setExTestZoomSizeByRoomSize>("setExTestZoomSizeByRoomSize")
        .method<&MyTools::setExtestZoomSize>("setExtestZoomSize")
        .method<&MyTools::getROOMRECTWIDTH>("getROOMRECTWIDTH")
        .method<&MyTools::getROOMRECTHEIGHT>("getROOMRECTHEIGHT")
        .variable<&MyTools::room_rect_width>("room_rect_width")
        .variable<&MyTools::room_rect_height>("room_rect_height")
        .variable<&MyTools::USE_SELF_SIZE>("USE_SELF_SIZE")
        .method<&MyTools::cleanHomeList>("cleanHomeList")
        .readOnly<[](MyTools& tools) { return tools.homeList.size(); }>("sc_homeList_count")
        .readOnly<column<&MyTools::homeList, &HomeListEntry::userId>>("sc_homeList_userid_arr")
        .readOnly<column<&MyTools::homeList, &HomeListEntry::userName>>("sc_homeList_userName")
        .readOnly<column<&MyTools::homeList, &HomeListEntry::roomId>>("sc_homeList_roomid_arr")
        .readOnly<column<&MyTools::homeList, &HomeListEntry::roomScale>>("sc_homeList_roomScale_arr")
        .readOnly<column<&MyTools::homeList, &HomeListEntry::roomName>>("sc_homeList_name_arr")
        .readOnly<column<&MyTools::homeList, &HomeListEntry::hasPassword>>("sc_homeList_hasPasswd_arr")
        .readOnly<column<&MyTools::homeList, &HomeListEntry::popularity>>("sc_homeList_popularity_arr")
        .readOnly<column<&MyTools::homeList, &HomeListEntry::visitors>>("sc_homeList_nowPeopleNumber_arr")
        .readOnly<column<&MyTools::homeList, &HomeListEntry::userSex>>("sc_homeList_userSex_arr")
        .readOnly<column<&MyTools::homeList, &HomeListEntry::userClothes>>("sc_homeList_userClothesArr_arr");
}

// The story_ columns read storyClothes and storyHouseClothes, which are separate from bag.clothes.
// The fields are the same, but an index or a position found in the sc_myClothes columns doesn't
// carry over.
static void bindStory(lua::Type<MyTools>& type) {
    type.function<[] {}>("saveSpineDataInMemory_1")
        .method<&MyTools::saveSpineDataInMemory>("saveSpineDataInMemory")
        .method<&MyTools::clearSpineSlot>("clearSpineSlot")
        .method<&MyTools::spineJsonMod>("spineJsonMod")
        .method<&MyTools::spineJsonMod2>("spineJsonMod2")
        .method<&MyTools::setNewNpcXml>("setNewNpcXml")
        .method<&MyTools::saveNewNpcXml>("saveNewNpcXml")
        .method<&MyTools::delChildrenFromNpcXml>("delChildrenFromNpcXml")
        .method<&MyTools::getStoryClothArray>("getStoryClothArray")
        .method<&MyTools::setNewStoryNpcBy>("setNewStoryNpcBy")
        .method<[](MyTools& tools, Object*, void*, const std::vector<std::string>& atlases,
                   const std::vector<std::string>& pictures, float percent, const std::string& tip) {
            // The first two script arguments, an object and an untyped pointer, are accepted and
            // dropped; the C++ method gets null as its first argument instead. Scripts still have
            // to pass something for them, so that the atlases land in third place.
            tools.addSourceLoadingLayer(nullptr, atlases, pictures, percent, tip);
        }>("addSourceLoadingLayer")
        .variable<&MyTools::newRoomWorld>("newRoomWorld")
        .variable<&MyTools::newRoomMission>("newRoomMission")
        .variable<&MyTools::newRecordWorld>("newRecordWorld")
        .variable<&MyTools::newRecordMission>("newRecordMission")
        .variable<&MyTools::newSikpID>("newSikpID")
        .variable<&MyTools::npcid>("npcid")
        .variable<&MyTools::mianPos>("mianPos")
        .variable<&MyTools::movePos>("movePos")
        .variable<&MyTools::visFurnitureList>("visFurnitureList")
        .variable<&MyTools::xx_myHouseKeeperClothes>("xx_myHouseKeeperClothes")
        .readOnly<column<&MyTools::storyClothes, &ClothCopy::uid>>("story_myClothesUniqueID")
        .readOnly<column<&MyTools::storyClothes, &ClothCopy::itemId>>("story_myClothesID")
        .readOnly<column<&MyTools::storyClothes, &ClothCopy::state>>("story_myClothesState")
        .readOnly<column<&MyTools::storyHouseClothes, &ClothCopy::uid>>("story_houseClothesUniqueID")
        .readOnly<column<&MyTools::storyHouseClothes, &ClothCopy::itemId>>("story_houseClothesID")
        .readOnly<column<&MyTools::storyHouseClothes, &ClothCopy::state>>("story_houseClothesState");
}

static void bindSession(lua::Type<MyTools>& type) {
    // hopeidList and hopeidSearchList can be reached in two ways. The variables give the field
    // itself, which a script can also assign. getHopeidList and getHopeidSearchList build a new
    // Array of Integer objects, so adding to that Array leaves the field as it was. They call
    // asObjects directly, because the fields are lists of numbers already and have no record to
    // take a column from.
    type.method<&MyTools::getCommonServerInfo>("getCommonServerInfo")
        .method<&MyTools::delSingles>("delSingles")
        .method<&MyTools::setUSEENCRYPTION>("setUSEENCRYPTION")
        .method<&MyTools::getUSEENCRYPTION>("getUSEENCRYPTION")
        .variable<&MyTools::hotUpdateNeedClearSingle>("hotUpdateNeedClearSingle")
        .variable<&MyTools::sc_nowServer>("sc_nowServer")
        .variable<&MyTools::sc_nowServerIP>("sc_nowServerIP")
        .variable<&MyTools::sc_nowServerPort>("sc_nowServerPort")
        .variable<&MyTools::sc_nowServerID>("sc_nowServerID")
        .variable<&MyTools::sc_session>("sc_session")
        .variable<&MyTools::sc_firstLogin>("sc_firstLogin")
        .variable<&MyTools::sign_count>("sign_count")
        .variable<&MyTools::sign_accumulate_cnt>("sign_accumulate_cnt")
        .variable<&MyTools::daily_sign_up>("daily_sign_up")
        .variable<&MyTools::powerSign1>("powerSign1")
        .variable<&MyTools::powerSign2>("powerSign2")
        .variable<&MyTools::powerSign3>("powerSign3")
        .method<&MyTools::cleanHopeidList>("cleanHopeidList")
        .method<&MyTools::addHopeidList>("addHopeidList")
        .method<[](const MyTools& tools) { return asObjects(tools.hopeidList); }>("getHopeidList")
        .method<&MyTools::cleanHopeidSearchList>("cleanHopeidSearchList")
        .method<&MyTools::addHopeidSearchList>("addHopeidSearchList")
        .method<[](const MyTools& tools) { return asObjects(tools.hopeidSearchList); }>("getHopeidSearchList")
        .variable<&MyTools::hopeSetCd>("hopeSetCd")
        .variable<&MyTools::hopeDec>("hopeDec")
        .variable<&MyTools::hopeidList>("hopeidList")
        .variable<&MyTools::hopeidSearchList>("hopeidSearchList")
        .variable<&MyTools::cpSearchTag>("cpSearchTag")
        .variable<&MyTools::bNeedOpen_FriendsLayer>("bNeedOpen_FriendsLayer")
        .variable<&MyTools::isChangeBack>("isChangeBack")
        .variable<&MyTools::paizhaoIndex>("paizhaoIndex")
        .variable<&MyTools::flowerRoomName>("flowerRoomName")
        .method<&MyTools::setGuideState>("setGuideState")
        .method<&MyTools::getGuideState>("getGuideState");
}

BIND(core) {
    // No constructor is bound, unlike for strMyToolItem, so scripts come by the object through
    // GetInstance. That one is a function of the type and not a method, as it is called before a
    // script has an object.
    auto type = module.type<MyTools>("MyTools", base<Object>);
    type.function<&MyTools::GetInstance>("GetInstance");
    // Each helper adds its names to the type it gets by reference. A new group has to be called
    // here as well, or its names don't reach scripts. All groups share one set of names, so a new
    // name must not clash with one from another group.
    bindHelpers(type);
    bindPlayer(type);
    bindBag(type);
    bindPeople(type);
    bindRooms(type);
    bindStory(type);
    bindSession(type);
}
