#include "Classes/social/chat/CChatAreaProxy.h"
#include "Classes/social/chat/CChatProxy.h"
#include "Classes/social/chat/ChatVoiceManage.h"
#include "Classes/social/profiles/playerInfoDat.h"
#include "engine/script/Binder.h"

BIND(social) {
    module.type<CChatProxy>("CChatProxy", base<CProxyBase>)
        .constructor<>()
        .function<&CChatProxy::getInstancePtr>("getInstancePtr")
        .function<&CChatProxy::destoryInstance>("destoryInstance")
        .method<&CChatProxy::setCurrentChanel>("setCurrentChanel")
        .method<&CChatProxy::getCurrentChanel>("getCurrentChanel")
        .method<&CChatProxy::getChatUserId>("getChatUserId")
        .method<&CChatProxy::setChatUserId>("setChatUserId")
        .method<&CChatProxy::setHasNewPrivate>("setHasNewPrivate")
        .method<&CChatProxy::getHasNewPrivate>("getHasNewPrivate")
        .method<&CChatProxy::addHistory>("addHistory")
        .method<&CChatProxy::addPrivateHistory>("addPrivateHistory")
        .method<&CChatProxy::getHistoryCount>("getHistoryCount")
        .method<&CChatProxy::getHistoryByIdx>("getHistoryByIdx")
        .method<&CChatProxy::getPrivateHistoryCount>("getPrivateHistoryCount")
        .method<&CChatProxy::getPrivateHistoryByIdx>("getPrivateHistoryByIdx")
        .method<&CChatProxy::getPrivateNumber>("getPrivateNumber")
        .method<&CChatProxy::getPrivateChatNum>("getPrivateChatNum")
        .method<&CChatProxy::clearHistory>("clearHistory")
        .method<&CChatProxy::claerHomeHistory>("claerHomeHistory")
        .method<&CChatProxy::openOrClosePanel>("openOrClosePanel")
        .method<&CChatProxy::openPanel>("openPanel")
        .method<&CChatProxy::close>("close")
        .method<&CChatProxy::showChatBtn>("showChatBtn")
        .method<&CChatProxy::playAnimation>("playAnimation")
        .method<&CChatProxy::loadWordAniData>("loadWordAniData")
        .method<&CChatProxy::setPlayerInfo>("setPlayerInfo")
        .method<&CChatProxy::showPaoPao>("showPaoPao", returnsTexts)
        .method<&CChatProxy::getAniByWord>("getAniByWord", returnsTexts)
        .function<&CChatProxy::getVoiceChatContext>("getVoiceChatContext", returnsTexts)
        .constant("ChatChannel_World", CChatProxy::ChatChannel_World)
        .constant("ChatChannel_Private", CChatProxy::ChatChannel_Private)
        .constant("ChatChannel_Home", CChatProxy::ChatChannel_Home)
        .constant("ChatChannel_Common", CChatProxy::ChatChannel_Common)
        .constant("ChatChannel_FriendLst", CChatProxy::ChatChannel_FriendLst)
        .constant("ChatChannel_NearbyLst", CChatProxy::ChatChannel_NearbyLst)
        .constant("ChatChannel_RecentLst", CChatProxy::ChatChannel_RecentLst)
        .constant("ChatChannel_Num", CChatProxy::ChatChannel_Num);
    module.type<CChatProxy::chatInfo>("CChatProxy.chatInfo")
        .variable<&CChatProxy::chatInfo::userId>("userId")
        .variable<&CChatProxy::chatInfo::name>("name")
        .variable<&CChatProxy::chatInfo::context>("context")
        .variable<&CChatProxy::chatInfo::isVoice>("isVoice")
        .variable<&CChatProxy::chatInfo::isPlayed>("isPlayed")
        .variable<&CChatProxy::chatInfo::isHorn>("isHorn")
        .variable<&CChatProxy::chatInfo::level>("level")
        .variable<&CChatProxy::chatInfo::vipLevel>("vipLevel")
        .variable<&CChatProxy::chatInfo::historyIdx>("historyIdx");
    module.constant("MAX_CHAT_HISTORY", CChatProxy::MAX_CHAT_HISTORY);

    module.type<CChatAreaProxy>("CChatAreaProxy", base<CProxyBase>)
        .constructor<>()
        .function<&CChatAreaProxy::getInstancePtr>("getInstancePtr")
        .function<&CChatAreaProxy::destoryInstance>("destoryInstance")
        .method<&CChatAreaProxy::openUI>("openUI")
        .method<&CChatAreaProxy::getCurBuyNum>("getCurBuyNum")
        .method<&CChatAreaProxy::addBuyNum>("addBuyNum")
        .method<&CChatAreaProxy::setBuyNum>("setBuyNum")
        .method<&CChatAreaProxy::getHornItemID>("getHornItemID")
        .method<&CChatAreaProxy::getHornProductID>("getHornProductID");

    module.type<ChatVoiceManage>("ChatVoiceManage", base<Node>)
        .function<&ChatVoiceManage::getInstance>("getInstance")
        .function<&ChatVoiceManage::destoryInstance>("destoryInstance")
        .method<&ChatVoiceManage::recordFinish>("recordFinish")
        .method<&ChatVoiceManage::startRecord>("startRecord")
        .method<&ChatVoiceManage::onChatSayClick>("onChatSayClick")
        .method<&ChatVoiceManage::login>("login");
}
