#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/draw/Renderer.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Node.h"

// Pictures of a skeleton, from an ".atlas" file.
class SkeletonAtlas : public Object {
public:
    static SkeletonAtlas* create(const std::string& file);  // null when missing or broken
    Frame* find(const std::string& region) const;
    const std::string& getFolder() const { return folder_; }

private:
    friend class SkeletonData;
    std::string folder_;
    struct Regions;
    std::shared_ptr<Regions> regions_;
};

// What all figures of one kind share: bones, slots, skins and animations.
class SkeletonData : public Object {
public:
    static SkeletonData* create(const std::string& json, SkeletonAtlas* atlas, float scale = 1);  // null when broken
    ~SkeletonData() override;
    bool hasAnimation(const std::string& name) const;
    std::vector<std::string> getSlotNames() const;

    struct Parts;
    const Parts& parts() const { return *parts_; }

private:
    std::unique_ptr<Parts> parts_;
    Ref<SkeletonAtlas> atlas_;
};

// Shows a skeleton. Clothes are attachments named "ITEM-SLOT"; what the atlas lacks is looked for as a single picture
// of that name beside the skeleton's files.
class SkeletonRenderer : public TintedNode {
public:
    // Scale 0 is the natural size. Null when a file is missing or broken.
    static SkeletonRenderer* create(const std::string& json, const std::string& atlas, float scale = 0);
    ~SkeletonRenderer() override;

    struct BonePose {
        float x, y, rotation, scaleX, scaleY;
    };  // in skeleton space
    std::optional<BonePose> findBone(const std::string& name) const;
    bool hasSlot(const std::string& slot) const;

    // "empty" clears the slot. An unknown slot or attachment changes nothing and answers false.
    bool setAttachment(const std::string& slot, const std::string& attachment);
    // The same, asking the item's own pictures first; they may arrive later.
    bool setAttachment(const std::string& slot, const std::string& attachment, bool later);
    bool setAttachmentBySkin(const std::string& slot, const std::string& attachment, const std::string& skin,
                             bool flag = false);
    std::string getAttachment(const std::string& slot) const;  // "" when clear
    // The corners of what a slot shows, in skeleton space; empty when it shows nothing.
    std::vector<Point> getAttachmentVertices(const std::string& slot) const;
    void setSkinColorAttachment(const std::string& a, const std::string& b);
    bool isItemAttachmentLoaded(int itemId) const;

    void setSlotVisible(const std::string& slot, bool visible);
    void setDrawOrder(const std::string& slot, int order);
    void sortDrawOrder();  // ascending; does nothing unless an order was set since the last time

    bool setSkin(const std::string& skin);
    void setToSetupPose();
    void setBonesToSetupPose();
    void setSlotsToSetupPose();

    void setTimeScale(float scale) { timeScale_ = scale; }  // 0 freezes
    float getTimeScale() const { return timeScale_; }
    // Whether the node's opacity is multiplied into the colour, for pictures stored that way.
    void setOpacityModifyRGB(bool modifies) { premultiplied_ = modifies; }
    bool isOpacityModifyRGB() const { return premultiplied_; }
    Blend getBlend() const { return blend_; }
    void setBlend(Blend blend) { blend_ = blend; }

    void onEnter() override;
    void draw(Renderer& renderer, const DrawState& state) override;

protected:
    SkeletonRenderer();
    bool load(SkeletonData* data);
    struct Pose;
    std::unique_ptr<Pose> pose_;

private:
    float timeScale_ = 1;
    bool premultiplied_ = false;
    Blend blend_ = Blend::Normal;
    template <class T, class... Args>
    friend T* make(Args&&...);
};

// One animation under way on a track; ends with its track.
class TrackEntry;

struct SkeletonEvent {
    std::string name;
    int intValue = 0;
    float floatValue = 0;
    std::string text;
};

class SkeletonAnimation : public SkeletonRenderer {
public:
    static SkeletonAnimation* create(const std::string& json, const std::string& atlas, float scale = 0);
    static SkeletonAnimation* createWithSkeletonPath(const std::string& folder, const std::string& atlasName,
                                                     const std::string& jsonName);
    // On loaded data that several figures may share; without data the files are read.
    static SkeletonAnimation* createWithFile(const std::string& json, const std::string& atlas, float scale,
                                             const std::string& name, SkeletonData* data);
    static SkeletonAtlas* createAtlasFormFile(const std::string& path) { return SkeletonAtlas::create(path); }
    ~SkeletonAnimation() override;

    void setMix(const std::string& from, const std::string& to, float duration);
    // Null, with a log line, when there is no animation of that name.
    TrackEntry* setAnimation(int track, const std::string& name, bool loop);
    TrackEntry* addAnimation(int track, const std::string& name, bool loop, float delay = 0);
    TrackEntry* getCurrent(int track = 0) const;
    void clearTrack(int track = 0);
    void clearTracks();

    // For the whole figure; handlers may start another animation.
    void setStartListener(const Method<int>& listener);
    void setEndListener(const Method<int>& listener);
    void setCompleteListener(const Method<int, int>& listener);  // track, loops so far
    void setEventListener(const Method<int, SkeletonEvent>& listener);
    // For one entry.
    void setTrackStartListener(TrackEntry* entry, const Method<int>& listener);
    void setTrackEndListener(TrackEntry* entry, const Method<int>& listener);
    void setTrackCompleteListener(TrackEntry* entry, const Method<int, int>& listener);
    void setTrackEventListener(TrackEntry* entry, const Method<int, SkeletonEvent>& listener);

    void update(float seconds) override;

protected:
    SkeletonAnimation();

private:
    struct Tracks;
    std::unique_ptr<Tracks> tracks_;
    template <class T, class... Args>
    friend T* make(Args&&...);
};
