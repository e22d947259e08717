// What this folder declares and nobody has built yet. Building a feature deletes its lines here.
#include "Classes/core/Pending.h"

#include "Classes/social/chat/CChatProxy.h"
#include "Classes/social/chat/CPanelChat.h"
#include "Classes/social/chat/CPanelChatArea.h"

void CChatProxy::refreshPanel() { PENDING(); }
void CChatProxy::setHasNewWorld(bool) { PENDING(); }
void CChatProxy::setHasNewPrivate(bool) { PENDING(); }
void CChatProxy::setCurrentChanel(int) { PENDING(); }
bool CChatProxy::getHasNewPrivate() const {
    PENDING();
    return false;
}
int CChatProxy::showPaoPao(int, const std::string&) {
    PENDING();
    return 0;
}
void CChatProxy::playAnimation(const chatInfo&) { PENDING(); }
void CChatProxy::setPlayerInfo(const _strPlayerInfo*) { PENDING(); }

void CPanelChat::reflashChatItem() { PENDING(); }
void CPanelChat::createModel(const _strPlayerInfo*) { PENDING(); }

void CPanelChatArea::reflashHorn() { PENDING(); }

void CChatProxy::close() { PENDING(); }
void CChatProxy::openOrClosePanel(Node*, int) { PENDING(); }
