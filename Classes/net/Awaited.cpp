#include "Classes/net/Awaited.h"

#include "Classes/core/nodes/CPopUIManager.h"
#include "engine/scene/Scene.h"

bool isAwaited() { return Askers::getInstance()->isAwaited(); }

void Askers::asked(int seq) {
    constexpr std::size_t kMostPlaces = 200;  // many requests are never answered
    // What follows from a reply is awaited no more than that.
    places_[seq] = awaited_ ? Place() : answered_;
    if (places_.size() > kMostPlaces) places_.erase(places_.begin());
    director().getScheduler().schedule(method(this, &Askers::notePlaces), 0);
}

// The tap that asks may also close a popup, or change the scene, which takes effect a frame later.
void Askers::notePlaces(float) {
    const Place front = inFront();
    for (auto& [seq, place] : places_) {
        if (place.isSettled) continue;
        place.isSettled = place.scene == front.scene;
        if (!place.isSettled) place = front;
    }
}

void Askers::beginReply(int seq) {
    auto asked = places_.extract(seq);
    answered_ = asked ? asked.mapped() : Place();
    awaited_ = !answered_.isSettled || answered_.isSame(inFront());
}

// On a scene every layer may be a popup: the scripts' own aren't modal.
static const Layer* uppermostPopup(const Node& parent, bool isScene) {
    const Layer* uppermost = nullptr;
    for (const auto& node : parent.getChildren()) {
        const auto* layer = dynamic_cast<const Layer*>(node.get());
        if (!layer || !layer->isVisible() || dynamic_cast<const NoPopup*>(layer)) continue;
        if (!isScene && !layer->isModal()) continue;
        if (!uppermost || layer->getZOrder() >= uppermost->getZOrder()) uppermost = layer;
    }
    return uppermost;
}

Askers::Place Askers::inFront() {
    const Scene* scene = director().getRunningScene();
    if (!scene) return {};
    Place front{.scene = scene->getId()};
    for (const Layer* popup = uppermostPopup(*scene, true); popup; popup = uppermostPopup(*popup, false))
        front.popup = popup->getId();
    return front;
}
