#include "Classes/core/player/PlayerFields.h"
#include "Classes/story/StoryVisit.h"

BIND(story) {
    auto player = module.type<MyTools>("MyTools", base<Object>);
    bindField<storyVisit, &StoryVisit::start>(player, "mianPos");
    bindField<storyVisit, &StoryVisit::hiddenFurniture>(player, "visFurnitureList");
    bindField<storyVisit, &StoryVisit::targetId>(player, "npcid");
    bindField<storyVisit, &StoryVisit::movePos>(player, "movePos");
}
