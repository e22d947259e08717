#include "Classes/shop/collections/CHandBookProxy.h"

#include <algorithm>
#include <bitset>

#include "Classes/core/Events.h"
#include "Classes/core/LoginSteps.h"
#include "Classes/core/LogoutSteps.h"
#include "Classes/core/analytics/TalkingDataManager.h"
#include "Classes/core/nodes/CPopUIManager.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/core/player/commonDataManager.h"
#include "Classes/core/tables/ItemKind.h"
#include "Classes/core/tables/suitsXML.h"
#include "Classes/core/util/Text.h"
#include "Classes/net/GameNetDelegate.h"
#include "Classes/shop/collections/CHandBookBackProxy.h"
#include "Classes/shop/collections/CPanelHandBook.h"
#include "Classes/shop/collections/CPanelHandBookBack.h"
#include "engine/io/Xml.h"

namespace {

using Collection = CHandBookProxy::Collection;
using Kind = CHandBookBackProxy::AchieveTypeInfo;

const AtLogout forgetBook(LogoutStep::CHandBookProxy, &CHandBookProxy::destoryInstance);
const AtLogout forgetKinds(LogoutStep::CHandBookBackProxy, &CHandBookBackProxy::destoryInstance);
const AfterLogin fetch(LoginStep::CHandBookProxy, [] { CHandBookProxy::getInstance()->sendGetHandBookInfo(); });
const OnCommonData arrived(COMMON_DATA_HANDBOOK, [] {
    CHandBookProxy::getInstance()->updataState();
    CHandBookProxy::getInstance()->autoOpen();
    announce("HANDBOOK_RED_POINT");
});

template <class Records, class Field>
auto* firstWith(Records& records, int value, Field field) {
    auto found = std::ranges::find(records, value, field);
    return found == records.end() ? nullptr : &*found;
}

// The player's clothes as of now. Asking the bag for every part of every suit would search it thousands of times.
class Wardrobe {
public:
    Wardrobe() {
        for (const ClothCopy& copy : MyTools::GetInstance()->bag.clothes)
            if (itemKind(copy.itemId) == ItemKind::Cloth) owned_.set(copy.itemId % kClothIds);
    }
    bool completes(const Collection& one) const {
        return std::ranges::all_of(
            one.needItems, [this](int id) { return itemKind(id) == ItemKind::Cloth && owned_[id % kClothIds]; });
    }
    int stateOf(const Collection& one) const {
        if (const int kept = commonDataManager::getInstance()->getCommonDataValue(one.uid)) return kept;
        return completes(one) ? CHandBookProxy::kClaimable : CHandBookProxy::kIncomplete;
    }

private:
    static constexpr int kClothIds = 100'000;
    std::bitset<kClothIds> owned_;
};

}  // namespace

void CHandBookBackProxy::readLocalInfo() {
    achievements_.clear();
    books_.clear();
    XmlTable table("table/achieveType.xml");
    for (XmlRow row : table.root()) {
        const Kind kind{row.number("type"), row.text("name"), row.text("picture"), row.text("titlePic")};
        if (row.name() == "achievement") achievements_.push_back(kind);
        if (row.name() == "collection") books_.push_back(kind);
    }
}

Kind* CHandBookBackProxy::getAchieveInfoByKind(int kind) { return firstWith(achievements_, kind, &Kind::kind); }
Kind* CHandBookBackProxy::getBookInfoByKind(int kind) { return firstWith(books_, kind, &Kind::kind); }

void CHandBookBackProxy::openPanel(Node* parent) {
    if (!parent) return;
    CPopUIManager::getInstancePtr()->startListen();
    auto* frame = builtPanel<CPanelHandBookBack>();
    if (!frame) return;
    frame->selAchievePage();
    addOverPopups(parent, frame, 55);
}

void CHandBookProxy::readLocalInfo() {
    kinds_.clear();
    const suitsXML& suits = *suitsXML::getInstance();
    XmlTable table("table/collection.xml");
    for (int index = 0; XmlRow row : table.root()) {
        auto& list = kinds_[row.number("kind")];
        std::vector<int> reward = splitToVec(row.text("reward"), "/");
        reward.resize(2);
        const int suit = row.number("suitID");
        list.push_back({.uid = row.number("id"),
                        .idx = index++,
                        ._idx = static_cast<int>(list.size()),
                        .kind = row.number("kind"),
                        .needItems = suits.getsuitsClothVecById(suit),
                        .rewardItem = reward[0],
                        .rewardCount = reward[1],
                        .sex = std::max(0, suits.getsuitsSexById(suit)),
                        .name = row.text("name"),
                        .suitID = suit});
    }
}

Collection* CHandBookProxy::getCollectionInfo(int id) {
    for (auto& [kind, list] : kinds_)
        if (auto* found = firstWith(list, id, &Collection::uid)) return found;
    return nullptr;
}

Collection* CHandBookProxy::getCollectionInfo(int kind, int idx) {
    return idx >= 0 && idx < getCollectionNumByKind(kind) ? &kinds_[kind][idx] : nullptr;
}

const std::vector<Collection>* CHandBookProxy::getCollectionLstByKind(int kind) const {
    return kinds_.contains(kind) ? &kinds_.at(kind) : nullptr;
}

int CHandBookProxy::getCollectionNumByKind(int kind) const {
    return kinds_.contains(kind) ? static_cast<int>(kinds_.at(kind).size()) : 0;
}

int CHandBookProxy::getCollectionNum() const {
    int count = 0;
    for (const auto& [kind, list] : kinds_) count += list.size();
    return count;
}

int CHandBookProxy::getFinishNum() const {
    const Wardrobe wardrobe;
    int count = 0;
    for (const auto& [kind, list] : kinds_)
        for (const Collection& one : list) count += wardrobe.completes(one);
    return count;
}

int CHandBookProxy::getCurClothNum(const Collection* collection) const {
    if (!collection) return 0;
    return std::ranges::count_if(collection->needItems,
                                 [](int id) { return MyTools::GetInstance()->isClothExist(id); });
}

int CHandBookProxy::stateOf(const Collection& one) const { return Wardrobe().stateOf(one); }

int CHandBookProxy::_getStateFormComData(int kind, int idx) {
    const Collection* one = getCollectionInfo(kind, idx);
    return one ? stateOf(*one) : kIncomplete;
}

bool CHandBookProxy::hasRewardHandBookWithKind(int kind) const {
    const auto* list = getCollectionLstByKind(kind);
    if (!list) return false;
    const Wardrobe wardrobe;
    return std::ranges::any_of(*list, [&](const auto& one) { return wardrobe.stateOf(one) == kClaimable; });
}

bool CHandBookProxy::hasRewardHandBook() const {
    constexpr int kKindsWithRedPoint = 5;
    for (int kind = 1; kind <= kKindsWithRedPoint; ++kind)
        if (hasRewardHandBookWithKind(kind)) return true;
    return false;
}

int CHandBookProxy::getHandBookProgressWithKind(int kind) const {
    const auto* list = getCollectionLstByKind(kind);
    if (!list) return 0;
    const Wardrobe wardrobe;
    return percentOf(
        std::ranges::count_if(*list, [&](const auto& one) { return wardrobe.stateOf(one) != kIncomplete; }),
        list->size());
}

int CHandBookProxy::getIndexForID(int suitId) const {
    for (const auto& [kind, list] : kinds_)
        if (const auto* found = firstWith(list, suitId, &Collection::suitID)) return found - list.data() + 1;
    return 0;
}

int CHandBookProxy::getKindForID(int suitId) const {
    for (const auto& [kind, list] : kinds_)
        if (firstWith(list, suitId, &Collection::suitID)) return kind;
    return 0;
}

void CHandBookProxy::updataState() {
    const Wardrobe wardrobe;
    for (auto& [kind, list] : kinds_)
        for (Collection& one : list) one.rewardState = wardrobe.stateOf(one);
}

void CHandBookProxy::updataState(int id) {
    for (auto& [kind, list] : kinds_)
        if (Collection* one = firstWith(list, id, &Collection::uid)) one->rewardState = stateOf(*one);
}

void CHandBookProxy::sort() {
    for (auto& [kind, list] : kinds_)
        std::ranges::sort(list, {}, [](const auto& one) { return std::pair(one.rewardState != kClaimable, one.idx); });
}

void CHandBookProxy::openPanel(Node* parent, int position) {
    if (!parent || getCollectionNumByKind(kind_) == 0 || livingPanel<CPanelHandBook>()) return;
    sort();
    CPopUIManager::getInstancePtr()->startListen();
    auto* book = builtPanel<CPanelHandBook>();
    if (!book) return;
    book->setSuitPostionforTableView(position);
    addOverPopups(parent, book, 99);
    if (const Kind* kind = CHandBookBackProxy::getInstance()->getBookInfoByKind(kind_)) book->setTitle(kind->titlePic);
}

void CHandBookProxy::openPanelByID(Node* parent, int suitId) {
    if (livingPanel<CPanelHandBook>()) return;
    sort();
    kind_ = getKindForID(suitId);
    openPanel(parent, getIndexForID(suitId));
}

void CHandBookProxy::autoOpen() {
    if (std::exchange(needsOpen_, false) && parent_ && parent_->isRunning()) openPanel(parent_, 0);
}

void CHandBookProxy::sendGetHandBookInfo() {
    std::vector<int> ids;
    for (const auto& [kind, list] : kinds_)
        for (const Collection& one : list) ids.push_back(one.uid);
    GameNetDelegate::sharedDelegate()->CS_OnLine_Get_Comment_Data(COMMON_DATA_HANDBOOK, ids);
}

void CHandBookProxy::netCallbackRewardSuccess(int id) {
    Collection* taken = getCollectionInfo(id);
    if (taken)
        TalkingDataManager::onCustomEventWithMultParameter("System_Collection", "Collection_TouchEvent", "Collection_8",
                                                           suitsXML::getInstance()->getsuitsNameById(taken->suitID));
    if (auto* book = livingPanel<CPanelHandBook>(); book && book->isVisible() && taken) {
        commonDataManager::getInstance()->setCommonData(id, kTaken);
        book->setRewardState(kTaken);
        taken->rewardState = kTaken;
        sort();
        book->resetView();
    }
    if (auto* frame = livingPanel<CPanelHandBookBack>()) frame->reflashRedPoint(1);
    announce("HANDBOOK_RED_POINT");
}

void CHandBookProxy::HandBookProxyRefresh() {
    if (auto* frame = livingPanel<CPanelHandBookBack>()) frame->refreshHandBookListRed();
}
