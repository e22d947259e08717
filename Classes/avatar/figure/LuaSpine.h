#pragma once

#include <string>

#include "engine/anim/Skeleton.h"
#include "engine/script/ScriptEngine.h"

// A skeleton for scripts, which can wear the game's clothes. Nothing happens while it has none.
class LuaSpine : public Node {
public:
    // Null when the skeleton cannot be read.
    static LuaSpine* createWithJson(const std::string& json, const std::string& atlas, float scale = 0);
    // On the loaded data of the player figures, if there is any.
    static LuaSpine* createWithFile(const std::string& json, const std::string& atlas, float scale = 0,
                                    const std::string& name = "", int female = 0);

    using Node::init;
    // False when there is a skeleton already. The atlas of a player figure leads to that figure's folder.
    virtual bool init(const std::string& json, const std::string& atlas, float scale, const std::string& name,
                      SkeletonData* data);

    void setSkin(const std::string& name);
    void setAttachment(const std::string& slot, const std::string& attachment);
    void setAttachment(const std::string& slot, const std::string& attachment, bool later);
    void setAnimation(int track, const std::string& name, bool loop);
    // Once; the handler gets the name when it ends.
    void playAnimation(const std::string& name, const Method<std::string>& ended);
    void setCombineTextureName(const std::string& /*name*/) {}

    // Puts on the worn clothes among these records. Kind "main1" takes those of the player's sex, "main2" of the other
    // one, anything else those of boys.
    void changeSpineClothWArray(Array* items, const std::string& kind);
    void changeSpineClothWString(const std::string& ids);  // "200101,200203"
    void cleanSlot();                                      // undresses it

    Weak<SkeletonAnimation> sn;
};

// Animations of any skeleton, with their events for scripts: one table {track, name, int, float, text} each. A track
// entry that has ended is ignored.
class spineToLua {
public:
    using Listener = Method<std::vector<ScriptValue>>;

    static TrackEntry* setAnimation(SkeletonAnimation* node, int track, const std::string& name, bool loop);
    static TrackEntry* addAnimation(SkeletonAnimation* node, int track, const std::string& name, bool loop,
                                    float delay);
    static void setEventListener(SkeletonAnimation* node, const Listener& listener, TrackEntry* entry);
    static void setEventListenerWithExistInfo(SkeletonAnimation* node, TrackEntry* entry);
    static void removeEventListener(SkeletonAnimation* node);

    // From now on the scripts hear of every picture that was allowed to come later, when it hangs in its slot:
    // emgr:dispatch("SPINE_ATTACHMENT_LOADED", file)
    static void reportLatePictures();
};
