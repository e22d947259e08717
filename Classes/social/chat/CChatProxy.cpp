#include "Classes/social/chat/CChatProxy.h"

#include <algorithm>

#include "Classes/core/LogoutSteps.h"
#include "Classes/core/player/MyTools.h"

static const AtLogout freeCChatProxy(LogoutStep::CChatProxy, &CChatProxy::destoryInstance);

static void file(CChatProxy::History& history, const CChatProxy::chatInfo& line) {
    if (std::ssize(history) >= CChatProxy::MAX_CHAT_HISTORY) history.pop_back();
    history.push_front(line);
    int index = 0;
    for (auto& one : history) one.historyIdx = index++;
}

static const CChatProxy::History& find(const std::map<int, CChatProxy::History>& histories, int key) {
    static const CChatProxy::History none;
    auto found = histories.find(key);
    return found == histories.end() ? none : found->second;
}

const CChatProxy::History& CChatProxy::getHistory(int channel) const { return find(histories_, channel); }
const CChatProxy::History& CChatProxy::getPrivateHistory(int userId) const { return find(privateHistories_, userId); }

void CChatProxy::addHistory(const chatInfo& line, int channel) {
    file(histories_[channel], line);
    if (channel == channel_) refreshPanel();
    if (channel == ChatChannel_World && !MyTools::isSelfUserId(line.userId)) setHasNewWorld(true);
}

void CChatProxy::addPrivateHistory(const chatInfo& line) {
    const int partner = MyTools::isSelfUserId(line.userId) && partner_ ? partner_ : line.userId;
    const bool toSomebody = !MyTools::isSelfUserId(partner);
    if (toSomebody) {
        auto known = std::ranges::find(partners_, partner);
        if (known == partners_.end()) known = partners_.insert(known, partner);
        std::iter_swap(partners_.begin(), known);
    }
    file(privateHistories_[partner], line);
    if (toSomebody) setHasNewPrivate(true);
    if (channel_ == ChatChannel_Private || channel_ == ChatChannel_FriendLst || channel_ == ChatChannel_NearbyLst)
        refreshPanel();
}

bool CChatProxy::isShiedlUser(int userId) const { return MyTools::GetInstance()->isInblackList(userId); }
