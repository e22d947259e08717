#include "Classes/social/friends/FriendsSearch.h"

#include "Classes/social/profiles/ProfileParts.h"
#include "Classes/social/profiles/playerInfoDat.h"

namespace {

// The layout also serves the search for a partner; its parts for that are hidden.
constexpr Tags kFrame{2100, 1}, kSearch{2102}, kField{2102, 1}, kButtons{2102, 3};
constexpr Tags kForPartners[] = {{2101}, {520}, {1000, 1}, {1000, 2}};
constexpr int kByNick = 1, kById = 2, kGo = 100, kInput = 11;
constexpr int kLongestText = 20;

}  // namespace

bool FriendsSearch::init() {
    Ui root = showLayout("tagSetUI_new");
    if (!root) return false;
    closeOutside(root[kFrame], Outside::Begins);
    for (const Tags& other : kForPartners) root[other].hide();
    root[kSearch].show();

    const Size field = root[kField].size();
    input_ = root[kField].addEditBox({field.width - 20, field.height - 10}, 20, kLongestText, field.middle());
    input_.z(2).tag(kInput).color(ink::kBrown).text(kSearchHint);
    if (auto* box = input_.as<EditBox>()) box->setDelegate(this);

    buttons_ = root[kButtons];
    buttons_[kGo].onTap(method(this, &FriendsSearch::BtnAccurateSearch));
    for (int mode : {kByNick, kById}) buttons_[mode].onTap(method(this, &FriendsSearch::BtnsetSearchMode));
    showMode();
    return true;
}

void FriendsSearch::BtnsetSearchMode() {
    byId_ = !byId_;
    showMode();
}

// The button that can't be tapped marks the mode.
void FriendsSearch::showMode() {
    buttons_[kByNick].enable(byId_);
    buttons_[kById].enable(!byId_);
}

void FriendsSearch::BtnAccurateSearch() {
    const auto sought = readSearch(input_.text(), byId_);
    if (!sought) return;
    auto* profiles = playerInfoDat::getInstance();
    if (byId_ ? profiles->showPlayerInfoByUserId(sought->userId) : profiles->showPlayerInfoByUserNick(sought->nick))
        close();
}
