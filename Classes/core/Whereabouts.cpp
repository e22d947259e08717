#include "Classes/core/Whereabouts.h"

#include "Classes/core/nodes/CPopUIManager.h"
#include "Classes/core/player/MyTools.h"
#include "engine/scene/Scene.h"

bool isInRoomScene() {
    const Scene* scene = director().getRunningScene();
    return scene && scene->getTag() == kRoomSceneTag;
}

Whereabouts whereIsThePlayer() {
    const Scene* scene = director().getRunningScene();
    if (scene && scene->getTag() == kHubSceneTag) return Whereabouts::Hub;
    if (!isInRoomScene()) return Whereabouts::Elsewhere;
    switch (MyTools::GetInstance()->getWorldType()) {
        case WORLD_TYPE_MISSION: return Whereabouts::Story;
        case WORLD_TYPE_ROOM: return Whereabouts::Home;
        case WORLD_TYPE_NPC_ROOM: return Whereabouts::NpcRoom;
        case WORLD_TYPE_PUBLIC: return Whereabouts::Town;
        case WORLD_TYPE_TINGYUAN: return Whereabouts::Courtyard;
        case WORLD_TYPE_AREAN: return Whereabouts::Arena;
        case WORLD_TYPE_OTHER: break;
    }
    return Whereabouts::Elsewhere;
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

InFront whatIsInFront() {
    const Scene* scene = director().getRunningScene();
    if (!scene) return {};
    InFront front{scene->getId()};
    for (const Layer* popup = uppermostPopup(*scene, true); popup; popup = uppermostPopup(*popup, false))
        front.popup = popup->getId();
    return front;
}
