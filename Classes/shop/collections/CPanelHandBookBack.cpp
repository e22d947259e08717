#include "Classes/shop/collections/CPanelHandBookBack.h"

#include <algorithm>

#include "Classes/core/Events.h"
#include "Classes/core/analytics/TalkingDataManager.h"
#include "Classes/core/scripts/NativeInputManager.h"
#include "Classes/core/tables/ItemXMLManager.h"
#include "Classes/net/GameNetDelegate.h"
#include "Classes/shop/collections/CHandBookBackProxy.h"
#include "Classes/shop/suits/CPanelClothTipInfo.h"
#include "Classes/shop/suits/CPanelHandBookSpine.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Touch.h"

namespace {

// Of "handBook". The collections' page and its parts are tagged like the achievements', plus 1000.
constexpr int kClose = 999, kGround = 998, kAchievePage = 3000, kBookPage = 4000;
constexpr int kScore = 1, kPercent = 2, kBar = 3, kSlots = 99;
constexpr Tags kAchieveTab{2000, 2001, 1}, kBookTab{2000, 2001, 2}, kAchieveRed{2000, 2002}, kBookRed{2000, 2003};
// Of "commondBack".
constexpr Tags kListTitle{1000, 1001}, kList{1000, 1002}, kListFrame{1000, 1003}, kListClose{1000, 999};
// Of "handBookNew".
constexpr Tags kBookTitle{1000, 1001}, kCard{2000, 2002}, kCardArea{2000, 2007}, kClothes{2000, 2008};
constexpr Tags kPrevious{4000, 4001}, kNext{4000, 4002}, kStrip{4000, 4003}, kReward{3000};
constexpr int kAchievementReward = 1, kCollectionReward = 2;

const bool known[] = {registerPanel<CPanelHandBookBack>(CPanelHandBookBack::kName),
                      registerPanel<CPanelAchieve>(CPanelAchieve::kName),
                      registerPanel<CPanelHandBook>(CPanelHandBook::kName)};

CAchieveProxy& achievements() { return *CAchieveProxy::getInstance(); }
CHandBookProxy& collections() { return *CHandBookProxy::getInstance(); }
CHandBookBackProxy& kinds() { return *CHandBookBackProxy::getInstance(); }

Ui showKind(const Ui& slot, const CHandBookBackProxy::AchieveTypeInfo& kind, bool claimable, int percent) {
    constexpr int kBox = 2000, kPicture = 2001, kName = 2002, kRed = 2006, kPercentHolder = 2010;  // of "handBookNode"
    if (!slot) return {};
    Ui tag = slot.clear().addLayout("handBookNode", slot.middle())[kBox];
    tag[kPicture].picture(kind.picture);
    tag[kName].picture(kind.titlePic);
    tag[kRed].show(claimable);
    tag[kPercentHolder].addLabel("", 22).text("%d%%", percent).color(ink::kBrown);
    return slot;
}

void showPercent(const Ui& root, int page, int percent) {
    root[page][page + kPercent].text("%d%%", percent);
    root[page][page + kBar].percent(percent);
}

}  // namespace

CoveringPanel::CoveringPanel(const char* name, int priority) : CPanelBase(name) { setPopPanel(true, priority); }

void CoveringPanel::onEnter() {
    CPanelBase::onEnter();
    announce("ADDLAYERUPSPINE");
}

void CoveringPanel::onExit() {
    announce("REDUCELAYERUPSPINE");
    CPanelBase::onExit();
}

void CPanelHandBookBack::buildControls() {
    Ui(this).addColor({0, 0, 0, 75}).z(-3);
    ui()[kClose].onTap(method(this, &CPanelHandBookBack::btnClose));
    ui()[kAchieveTab].onTap(method(this, &CPanelHandBookBack::selAchievePage));
    ui()[kBookTab].onTap(method(this, &CPanelHandBookBack::selBookPage));
    reflashRedPoint(1);
}

void CPanelHandBookBack::adjustScreen() { ui()[kGround].growBy(0, getYOffset()); }

void CPanelHandBookBack::showPage(bool first) {
    ui()[kAchievePage].show(first);
    ui()[kAchieveTab].select(first);
    ui()[kBookPage].show(!first);
    ui()[kBookTab].select(!first);
    reflashProgress();
    reflashRedPoint(!first);
}

void CPanelHandBookBack::selAchievePage() {
    TalkingDataManager::onCustomEventWithMultParameterAtEventId("System_Achieve", "Achieve_TouchEvent", "Achieve_1",
                                                                "");
    showPage(true);
    refreshAchieveListRed();
}

void CPanelHandBookBack::selBookPage() {
    TalkingDataManager::onCustomEvent("System_Collection", "Collection_TouchEvent", "Collection_1");
    showPage(false);
    refreshHandBookListRed();
}

void CPanelHandBookBack::reflashRedPoint(int which) {
    which ? ui()[kBookRed].show(collections().hasRewardHandBook())
          : ui()[kAchieveRed].show(achievements().hasRewradAchieve());
}

void CPanelHandBookBack::reflashProgress() {
    ui()[kAchievePage][kAchievePage + kScore].number(achievements().getFinishNum());
    showPercent(ui(), kAchievePage, percentOf(achievements().getFinishNum(), achievements().getTotal()));
    showPercent(ui(), kBookPage, percentOf(collections().getFinishNum(), collections().getCollectionNum()));
}

void CPanelHandBookBack::refreshAchieveListRed() {
    for (int i = 0; const auto* type = kinds().getAchieveInfo(i); ++i)
        showKind(ui()[kAchievePage].ifThere(kAchievePage + kSlots + type->kind), *type,
                 achievements().hasRewradAchieveWithKind(type->kind), achievements().achieveProgress(type->kind))
            .onTap([this, i] { onAchieveSelect(i); });
}

void CPanelHandBookBack::refreshHandBookListRed() {
    for (int i = 0; const auto* type = kinds().getBookInfo(i); ++i)
        showKind(ui()[kBookPage].ifThere(kBookPage + kSlots + type->kind), *type,
                 collections().hasRewardHandBookWithKind(type->kind),
                 collections().getHandBookProgressWithKind(type->kind))
            .onTap([this, i] { onBookSelect(i); });
}

void CPanelHandBookBack::onAchieveSelect(int position) {
    achievements().setNeedOpen(true);
    achievements().setCurSelKind(position + 1);
    achievements().setOpenParent(getParent());
    achievements().sendGetAchieveInfo();
    if (const auto* type = kinds().getAchieveInfo(position))
        TalkingDataManager::onCustomEventWithMultParameter("System_Achieve", "Achieve_TouchEvent", "Achieve_3",
                                                           type->name);
}

void CPanelHandBookBack::onBookSelect(int position) {
    collections().setNeedOpen(true);
    collections().setCurSelKind(position + 1);
    collections().setOpenParent(getParent());
    collections().sendGetHandBookInfo();
    if (const auto* type = kinds().getBookInfo(position))
        TalkingDataManager::onCustomEventWithMultParameter("System_Collection", "Collection_TouchEvent", "Collection_2",
                                                           type->name);
}

void CPanelHandBookBack::btnClose() {
    close();
    CHandBookBackProxy::destoryInstance();
    CHandBookProxy::destoryInstance();
    achievements().popAchieves();
}

void CPanelAchieve::buildControls() {
    for (const Tags& part : {kListFrame, kList}) ui()[part].growBy(0, getYOffset());
    rows_ = {ui()[kList], {.layout = "achieveQuestNode", .size = {0, 130}}, method(this, &CPanelAchieve::reflashCell)};
    ui()[kListClose].onTap([this] {
        achievements().AchieveProxyRefresh();
        close();
    });
}

void CPanelAchieve::setTitle(const std::string& title) { ui()[kListTitle].text(title).stroke(3); }

void CPanelAchieve::reflashAll() {
    const auto* list = achievements().getAchieveLstByKind(achievements().getCurSelKind());
    rows_.show(list ? *list : std::vector<CAchieveProxy::AchieveInfo>());
}

void CPanelAchieve::reflashCell(Ui row, const CAchieveProxy::AchieveInfo& info) {
    enum { kIcon = 1, kRewardText, kDescription, kCount, kProgress, kClaim, kTarget };  // of "achieveQuestNode"
    Ui box = row[1];
    const int stage = std::max(0, std::min(info.stageNum - 1, info.stage)), target = info.getTotalByIdx(stage);
    if (stage < std::ssize(info.rewards)) {
        const auto [itemId, count] = info.rewards[stage];
        box[kIcon].itemIcon(itemId, {60, 60});
        box[kRewardText].text("%sX%d", ItemXMLManager::getInstance()->getItemName(itemId), count);
    }
    box[kCount].text("%d/%d", info.current, target);
    box[kDescription].text(info.desTitle + " " + info.getTitleInfoByIdx(stage));
    info.desTarget.find("%d") == std::string::npos ? box[kTarget].text(info.desTarget)
                                                   : box[kTarget].text(info.desTarget, target);
    const bool reached = info.state != CAchieveProxy::kInProgress;
    box[kProgress].percent(info.uid == CAchieveProxy::kRank ? 100 * reached : percentOf(info.current, target));
    box[kClaim].enable(info.state == CAchieveProxy::kClaimable).onTap([this, id = info.uid] {
        if (claimGuard_.lets()) GameNetDelegate::sharedDelegate()->CS_Get_Reward(id, kAchievementReward);
    });
}

CPanelHandBook::CPanelHandBook() : CPanelBase(kName) { setPopPanel(true, -650); }

void CPanelHandBook::buildControls() {
    NativeInputManager::setTouchLayer(this, "popWindow");
    ui()[kClose].onTap([this] { close(); });
    ui()[kPrevious].onTap([this] { setSuitIdx(position_ - 1); });
    ui()[kNext].onTap([this] { setSuitIdx(position_ + 1); });
    if (auto* tip = CPanelClothTipInfo::getOrCreate(); tip && !tip->getParent()) {
        ui()[kClothes].add(tip);
        tip->ui().at(0, 0);  // the book has followed the screen already
    }
    strip_ = {ui()[kStrip],
              {.size = {ui()[kStrip].size().width / 3, 0}, .horizontal = true},
              [this](Ui cell, const Collection& suit, int index) {
                  if (index == position_)
                      cell.addFrame("ui/achieveUI/achieveUI_selImg.png", cell.size(), cell.middle());
                  cell.addSprite(format("clothes/suit/%d.png", suit.suitID), cell.middle()).fit(cell.size());
                  cell.addLabel(suit.name, 20, {cell.middle().x, 14}).stroke(ink::kMauve, 1);
              }};
    strip_.onTap([this](const Collection&, int index) { setSuitIdx(index); });
    resetView();
}

void CPanelHandBook::close() {
    collections().HandBookProxyRefresh();
    if (auto* tip = livingPanel<CPanelClothTipInfo>()) tip->close();
    CPanelBase::close();
}

void CPanelHandBook::setTitle(const std::string& picture) { ui()[kBookTitle].picture(picture); }

void CPanelHandBook::setSuitPostionforTableView(int position) {
    if (position > 0 && position <= std::ssize(strip_.records())) setSuitIdx(position - 1);
}

void CPanelHandBook::resetView() {
    if (const auto* list = collections().getCurrentCollectionLst()) strip_.show(*list);
    setSuitIdx(0);
}

const CPanelHandBook::Collection* CPanelHandBook::shown() const {
    return position_ < std::ssize(strip_.records()) ? &strip_.records()[position_] : nullptr;
}

void CPanelHandBook::setSuitIdx(int position) {
    position_ = std::max(0, std::min<int>(position, std::ssize(strip_.records()) - 1));
    if (!shown()) return;
    strip_.refresh();
    strip_.scrollTo(std::max(0, position_ - 1));
    setSuitInfo(*shown());
    setRewardInfo(*shown());
    if (auto* tip = livingPanel<CPanelClothTipInfo>()) tip->setNeedItems(shown()->needItems);
}

void CPanelHandBook::setSuitInfo(const Collection& suit) {
    enum { kPicture = 2021, kOwned, kSuitName, kPosition };
    const int owned = collections().getCurClothNum(&suit), parts = suit.needItems.size();
    Ui card = ui()[kCard];
    card[kPicture].picture(format("clothes/bigsuit/big_%d.png", suit.suitID), card.size()).gray(owned < parts);
    card[kOwned].text("%d/%d", owned, parts).stroke(ink::kMauve, 1);
    card[kSuitName].text(suit.name).stroke(ink::kMauve, 1);
    card[kPosition].text("%d/%d", position_ + 1, static_cast<int>(strip_.records().size()));
}

void CPanelHandBook::setRewardInfo(const Collection& suit) {
    enum { kClaim = 3001, kIcon, kText = 3004, kTakenMark, kClaimMark };
    const int state = collections().stateOf(suit);
    Ui box = ui()[kReward];
    box[kText].text("%sx%d", ItemXMLManager::getInstance()->getItemName(suit.rewardItem), suit.rewardCount);
    box[kIcon].itemIcon(suit.rewardItem, {60, 60});
    box[kTakenMark].show(state == CHandBookProxy::kTaken);
    box[kClaimMark].show(state == CHandBookProxy::kClaimable);
    box[kClaim].enable(state == CHandBookProxy::kClaimable).onTap([this, id = suit.uid] {
        if (claimGuard_.lets()) GameNetDelegate::sharedDelegate()->CS_Get_Reward(id, kCollectionReward);
    });
    box.gray(state == CHandBookProxy::kIncomplete);
}

// On the card a swipe turns the page, and a tap shows the suit worn.
void CPanelHandBook::ccTouchEnded(Touch* touch) {
    constexpr float kTapSlack = 3;
    if (!shown() || !ui()[kCardArea].contains(touch)) return;
    const float way = touch->getLocation().x - touch->getStartLocation().x;
    if (std::abs(way) > kTapSlack) return setSuitIdx(position_ + (way < 0 ? 1 : -1));
    auto* preview = dynamic_cast<CPanelHandBookSpine*>(
        CPanelManager::getInstancePtr()->getOrCreateFromFile(CPanelHandBookSpine::kName, "spineShow.ccbi"));
    if (!preview || preview->getParent()) return;
    preview->showSuit(shown()->needItems, shown()->sex);
    preview->addToParent(director().getRunningScene());
}
