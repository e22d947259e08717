#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/draw/Renderer.h"
#include "engine/scene/Node.h"

struct Picture;

// Pictures of a skeleton, from an ".atlas" file.
class SkeletonAtlas : public Object {
public:
    static SkeletonAtlas* create(const std::string& file);  // null when missing
    explicit SkeletonAtlas(std::string file);
    ~SkeletonAtlas() override;
    bool init() override;
    const Picture* find(const std::string& region) const;  // null when unknown

private:
    std::string file_;
    struct Regions;
    std::unique_ptr<Regions> regions_;
};

// What all figures of one kind share: bones, slots, skins and animations. Attachments whose pictures the atlas lacks,
// and those that the file doesn't know at all, are looked for as single files in the folder of pictures:
// "ATTACHMENT.png".
class SkeletonData : public Object {
public:
    // Null when broken. Without a folder the pictures lie in the one that is named like the file: "girl/" for
    // "girl.json".
    static SkeletonData* create(const std::string& json, SkeletonAtlas* atlas, float scale = 1,
                                const std::string& pictures = "");
    SkeletonData(const std::string& json, SkeletonAtlas* atlas, float scale, const std::string& pictures);
    ~SkeletonData() override;
    bool init() override;

    struct Parts;
    const Parts& parts() const { return *parts_; }

private:
    std::string file_;
    float scale_;
    std::unique_ptr<Parts> parts_;
};

// Shows a skeleton. It has no size of its own: its position is where the skeleton's root stands.
class SkeletonRenderer : public TintedNode {
public:
    // Scale 0 is the natural size. Null when a file is missing or broken.
    static SkeletonRenderer* create(const std::string& json, const std::string& atlas, float scale = 0);
    static SkeletonRenderer* createWithData(SkeletonData* data);
    static SkeletonRenderer* createWithFile(const std::string& json, const std::string& atlas, float scale,
                                            const std::string& name, SkeletonData* data);
    explicit SkeletonRenderer(SkeletonData* data);
    ~SkeletonRenderer() override;

    // In skeleton space, the rotation counterclockwise.
    struct BonePose {
        float x, y, rotation, scaleX, scaleY;
    };
    std::optional<BonePose> findBone(const std::string& name) const;
    bool hasSlot(const std::string& slot) const;

    // "empty" clears the slot. An unknown slot or attachment changes nothing and answers false.
    bool setAttachment(const std::string& slot, const std::string& attachment);
    // Later: a picture that has to be loaded comes some frames later; whoever listens is then told its file.
    bool setAttachment(const std::string& slot, const std::string& attachment, bool later);
    bool setAttachmentBySkin(const std::string& slot, const std::string& attachment, const std::string& skin,
                             bool later = false);
    static void setLateAttachmentListener(const Method<SkeletonRenderer*, std::string>& listener);
    std::string getAttachment(const std::string& slot) const;  // "" when clear
    // The corners of what a slot shows, in skeleton space; empty when it shows nothing.
    std::vector<Point> getAttachmentVertices(const std::string& slot) const;
    // Gives a part of the body, by its slot, the attachment of another skin colour.
    void setSkinColorAttachment(const std::string& slot, const std::string& attachment) {
        setAttachment(slot, attachment);
    }
    // Whether clothes of this item ("ITEM-SLOT") hang in a slot, their pictures loaded.
    bool isItemAttachmentLoaded(int itemId) const;

    void setSlotVisible(const std::string& slot, bool visible);
    void setDrawOrder(const std::string& slot, int order);
    void sortDrawOrder();  // ascending; does nothing unless an order was set since the last time

    bool setSkin(const std::string& skin);  // false, and nothing changes, when unknown
    void setToSetupPose();
    void setBonesToSetupPose();
    void setSlotsToSetupPose();

    Rect getShownBox() const;                               // around all that is shown, in skeleton space
    void setTimeScale(float scale) { timeScale_ = scale; }  // 0 freezes
    float getTimeScale() const { return timeScale_; }
    // Whether the node's opacity is multiplied into the colour, for pictures stored that way.
    void setOpacityModifyRGB(bool modifies) { premultiplied_ = modifies; }
    bool isOpacityModifyRGB() const { return premultiplied_; }
    void setBlend(Blend blend) { blend_ = blend; }

    void draw(Renderer& renderer, const DrawState& state) override;

protected:
    struct Pose;
    std::unique_ptr<Pose> pose_;

private:
    bool attach(const std::string& slotName, const std::string& name, const std::string& skin, bool later);

    float timeScale_ = 1;
    bool premultiplied_ = false;
    Blend blend_ = Blend::Normal;
};

// One animation under way on a track, or waiting for its turn. Ends with it; operations that are given one that has
// ended do nothing.
struct TrackEntry;

struct SkeletonEvent {
    std::string name;
    int intValue = 0;
    float floatValue = 0;
    std::string text;
};

class SkeletonAnimation : public SkeletonRenderer {
public:
    static SkeletonAnimation* create(const std::string& json, const std::string& atlas, float scale = 0);
    // The folder holds the pictures, and the files, unless their names lead to them by themselves.
    static SkeletonAnimation* createWithSkeletonPath(const std::string& folder, const std::string& atlasName,
                                                     const std::string& jsonName);
    // On loaded data that several figures may share; without data the files are read.
    static SkeletonAnimation* createWithFile(const std::string& json, const std::string& atlas, float scale,
                                             const std::string& name, SkeletonData* data);
    static SkeletonAtlas* createAtlasFormFile(const std::string& path) { return SkeletonAtlas::create(path); }
    explicit SkeletonAnimation(SkeletonData* data);
    ~SkeletonAnimation() override;

    void setMix(const std::string& from, const std::string& to, float duration);
    // Null, with a log line, when there is no animation of that name.
    TrackEntry* setAnimation(int track, const std::string& name, bool loop);
    // Begins that many seconds after the one before it began; without a delay, when that has come to its end.
    TrackEntry* addAnimation(int track, const std::string& name, bool loop, float delay = 0);
    TrackEntry* getCurrent(int track = 0) const;
    std::string getCurrentAnimation(int track = 0) const;  // "" when none plays
    void clearTrack(int track = 0);                        // the figure stays as it stands
    void clearTracks();

    // For the whole figure; handlers may start another animation. An animation that isn't looped ends after its last
    // frame; any ends when another takes its place.
    void setStartListener(const Method<int>& listener);
    void setEndListener(const Method<int>& listener);
    void setCompleteListener(const Method<int, int>& listener);  // track, loops so far
    void setEventListener(const Method<int, SkeletonEvent>& listener);
    const Method<int, SkeletonEvent>& getEventListener() const;
    // For one entry.
    void setTrackStartListener(TrackEntry* entry, const Method<int>& listener);
    void setTrackEndListener(TrackEntry* entry, const Method<int>& listener);
    void setTrackCompleteListener(TrackEntry* entry, const Method<int, int>& listener);
    void setTrackEventListener(TrackEntry* entry, const Method<int, SkeletonEvent>& listener);

    void onEnter() override;
    void update(float seconds) override;

private:
    struct Tracks;
    std::unique_ptr<Tracks> tracks_;
};
