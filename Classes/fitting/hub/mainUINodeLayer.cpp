#include "Classes/fitting/hub/mainUINodeLayer.h"

#include "Classes/arena/RankingList.h"
#include "Classes/core/CommonUtils.h"
#include "Classes/core/analytics/TalkingDataManager.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/fitting/hub/MainScene.h"
#include "Classes/fitting/hub/newMainUINode.h"
#include "Classes/social/mail/EmailManager.h"
#include "engine/draw/Label.h"
#include "engine/scene/Scene.h"
#include "engine/script/ScriptEngine.h"
#include "engine/ui/Layout.h"

constexpr int kEntries = 1, kMainButton = 2, kMainDot = 3;

mainUINodeLayer* mainUINodeLayer::getmainUINodeLayer() {
    return child<mainUINodeLayer>(sceneChild<MainScene>(MainScene::kTag), kTag);
}

void mainUINodeLayer::sta_refreshFriend() {
    if (auto* menu = getmainUINodeLayer()) menu->refreshFriend();
}
void mainUINodeLayer::sta_refreshMail() {
    if (auto* menu = getmainUINodeLayer()) menu->refreshMail();
}
void mainUINodeLayer::sta_refreshCommonRank() {
    if (auto* menu = getmainUINodeLayer()) menu->refresh(Rank, 0);
}
void mainUINodeLayer::sta_fold() {
    auto* menu = getmainUINodeLayer();
    if (menu && !menu->isFolded_) menu->BtnMain();
}

bool mainUINodeLayer::init() {
    root_ = readLayout("mainUINode");
    if (!root_) return false;
    root_->setPosition(40, 650 - CommonUtils::getScreenOffsetY());
    addChild(root_, 0, 1);

    onClick(child(root_, kMainButton), method(this, &mainUINodeLayer::BtnMain));
    const Method<Node*, ControlEvent> handlers[] = {method(this, &mainUINodeLayer::BtnFriend),
                                                    method(this, &mainUINodeLayer::BtnMail),
                                                    method(this, &mainUINodeLayer::BtnCommonRank)};
    for (int i = 0; i < EntryCount; ++i) {
        Node* entry = child(root_, {kEntries, i + 1});
        if (!entry) return false;
        onClick(child(entry, 1), handlers[i]);
        entries_.push_back(entry);
        unfolded_.push_back(entry->getPosition());
        entry->setPosition(0, 0);
        entry->setVisible(false);
    }
    CommonUtils::setNodeVisible(child(entries_[Rank], 1), false);
    refresh(Rank, 0);
    refreshMail();
    refreshFriend();
    return true;
}

Node* mainUINodeLayer::dot(int entry) const { return child(entries_[entry], 2); }

void mainUINodeLayer::refresh(Entry entry, int count) {
    CommonUtils::setNodeVisible(dot(entry), count > 0);
    CommonUtils::setLabelString(child<Label>(dot(entry), 1), count);
    bool news = false;
    for (int i = 0; i < EntryCount; ++i) news |= dot(i) && dot(i)->isVisible();
    CommonUtils::setNodeVisible(child(root_, kMainDot), news);
}

void mainUINodeLayer::refreshFriend() {
    refresh(Friend, static_cast<int>(MyTools::GetInstance()->friendRequests.size()));
}
void mainUINodeLayer::refreshMail() { refresh(Mail, EmailManager::getInstance()->getTotalUnReadMailNum()); }

void mainUINodeLayer::BtnMain() {
    if (isBusy_) return;
    isBusy_ = true;
    isFolded_ = !isFolded_;
    auto done = [this] { isBusy_ = false; };
    if (isFolded_) {
        CommonUtils::nodeFold(entries_, std::vector<Point>(EntryCount), done, true);
        return;
    }
    TalkingDataManager::onMainUIEvent("MainUI_15");
    newMainUINode::sta_fold();
    CommonUtils::nodeUnFold(entries_, unfolded_, done, true);
}

void mainUINodeLayer::BtnFriend(Node* sender) {
    MainScene::BtnFriends(sender);
    TalkingDataManager::onMainUIEvent("MainUI_16");
}

void mainUINodeLayer::BtnMail() {
    ScriptEngine::get().runString("smgr:showModule(\"Mail\")");
    TalkingDataManager::onMainUIEvent("MainUI_17");
}

void mainUINodeLayer::BtnCommonRank() {
    if (auto* list = RankingList::create(2)) director().getRunningScene()->addChild(list, 100, RankingList::kTag);
    TalkingDataManager::onMainUIEvent("MainUI_18");
}
