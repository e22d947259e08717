#include "Classes/social/couples/CPFriendsLayer.h"

#include <algorithm>

#include "Classes/core/player/Changes.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/core/util/OneLine.h"
#include "Classes/social/profiles/ProfileParts.h"

namespace {
constexpr Tags kList{2}, kClose{3, 1}, kGround{4}, kFrame{5};                            // of "cpListUI"
constexpr Tags kPlate{1}, kVip{2, 1}, kLevel{3, 3005}, kNick{4}, kPropose{5}, kHead{6};  // of "cpListNode"
}  // namespace

bool CPFriendsLayer::init() {
    Ui root = showLayout("cpListUI", Hang::Top);
    if (!root) return false;
    portraits_ = Portraits(this);
    root[kFrame].stretch();
    root[kGround].stretch();
    root[kClose].onTap([this] { close(); });
    const float lost = 2 * screenOffset();
    list_ = {root[kList],
             Rect({0, lost}, {573, 900 - lost}),
             {.layout = "cpListNode", .size = {573, 142}},
             method(this, &CPFriendsLayer::fillRow)};
    listen(this, "REFRESH_CP_FRIEND_LAYER", [this] { refreshLayer(); });
    listen(this, kPlayerChanged, [this] { follow(); });
    return true;
}

void CPFriendsLayer::refreshLayer() {
    list_.update(CPManager::getInstance()->getCpFriendInfo());
    friends_ = me().friends;
}

// Whoever has ended the friendship since can't be asked.
void CPFriendsLayer::follow() {
    auto people = list_.records();
    auto hasLeft = [this](const CP_FRIEND_INFO& one) {
        return std::ranges::count(friends_, one.userId, &Friend::userId) > 0 && !me().isMyFriend(one.userId);
    };
    if (std::erase_if(people, hasLeft) > 0) list_.update(std::move(people));
}

void CPFriendsLayer::fillRow(Ui row, const CP_FRIEND_INFO& person) {
    row[kPlate].enable(false);
    row[kNick].text(oneLine(person.nick, kLongestName)).fit({320, 40});
    row[kLevel].number(MyTools::getUserLevel(person.exp));
    row[kVip].picture(vipLogo(person.vip));
    portraits_.add(row[kHead], *person.looks(), 40, {-25, -20});
    if (person.isReqCp)
        row[kPropose].picture("ui/cpUI/cpUI_whatsThis3.png").size({67, 83}).enable(false);
    else if (person.cpUserId > 0)
        row[kPropose].picture("ui/cpUI/cpUI_whatsThis2.png").size({87, 82}).enable(false);
    else
        row[kPropose].picture("ui/cpUI/cpUI_whatsThis1.png").size({78, 78}).onTap([person] { onCpButtion(person); });
}

void CPFriendsLayer::onCpButtion(const CP_FRIEND_INFO& person) {
    constexpr int kProposalView = 1;
    auto* couples = CPManager::getInstance();
    couples->cpTargetUid = person.userId;
    couples->cpTargetSex = person.sex;
    couples->cpTargetClothes = wornClothes(person.clothIdVec, person.clothStateVec);
    couples->setCpNick(person.nick);
    couples->showCpLayer(kProposalView);
}
