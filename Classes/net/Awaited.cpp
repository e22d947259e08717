#include "Classes/net/Awaited.h"

#include <algorithm>

#include "Classes/core/nodes/CPopUIManager.h"
#include "engine/scene/LayerWatch.h"
#include "engine/scene/Scene.h"

bool isAwaited() { return Askers::getInstance()->isAwaited(); }

Askers::Askers() { layerWatch = method(this, &Askers::notePopup); }

void Askers::asked(int seq) {
    constexpr std::size_t kMostAskers = 200;  // many requests are never answered
    // What follows from a reply is awaited no more than that.
    Asker asker = answered_.value_or(Asker{Cause::latestTouch()});
    asker.popups = popupsSoFar_;
    askers_.erase(askers_.lower_bound(seq), askers_.end());  // of the login before: the numbers begin anew
    askers_[seq] = asker;
    if (askers_.size() > kMostAskers) askers_.erase(askers_.begin());
}

void Askers::beginReply(int seq) {
    auto asker = askers_.extract(seq);
    if (asker) answered_ = asker.mapped();
    replyCause_.emplace(asker ? asker.mapped().touch : 0);
}

void Askers::endReply() {
    answered_.reset();
    replyCause_.reset();
}

bool Askers::isAwaited() const {
    if (!answered_) return true;
    if (causeOfNextScene() > answered_->touch) return false;
    return !answered_->hasClosedOne && std::ranges::none_of(popups_, [this](const auto& popup) {
        return popup.second.touch > answered_->touch && popup.first->isVisible();
    });
}

// On a scene every layer may be a popup: the scripts' own aren't modal.
static bool isPopup(const Layer* layer) {
    return !dynamic_cast<const NoPopup*>(layer) && (layer->isModal() || dynamic_cast<const Scene*>(layer->getParent()));
}

void Askers::notePopup(const Layer* layer, bool opens) {
    if (opens) {
        if (isPopup(layer)) popups_[layer] = {++popupsSoFar_, Cause::current()};
        return;
    }
    const auto closed = popups_.extract(layer);
    const bool isBanner = closed && !closed.mapped().touch && !layer->isModal();  // nobody has asked from within it
    if (!closed || isBanner) return;
    for (auto& [seq, asker] : askers_)
        if (closed.mapped().number <= asker.popups && Cause::current() > asker.touch) asker.hasClosedOne = true;
}
