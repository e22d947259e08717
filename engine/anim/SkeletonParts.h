#pragma once

#include <array>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "engine/anim/Picture.h"
#include "engine/anim/Skeleton.h"

// What the files of a skeleton say, and the pose of one figure. Angles are counterclockwise here, as the files have
// them.

struct JointPose {
    Point position;
    float rotation = 0;
    float scaleX = 1, scaleY = 1;
    float shearX = 0, shearY = 0;

    Transform toTransform() const;
};

// What can be hung into a slot.
struct AttachmentData {
    std::string name, path;  // the path names the picture
    bool drawn = true;       // false: an outline for hit tests
    Color4 tint;

    // A plain picture, laid onto the bone …
    JointPose place;
    Size size;  // none: the picture's own
    // … or a mesh, when it has points: in the slot's bone, or several weighted ones a corner.
    struct Influence {
        int bone;  // −1: the slot's own
        Point point;
        float weight;
    };
    std::vector<Influence> influences;
    std::vector<int> ends;  // a corner: where its influences end
    std::vector<Point> uvs;
    std::vector<uint16_t> triangles;
};

// The same with its picture. All are triangles from here on.
struct Attachment : Object {
    std::string name;
    Ref<Texture> texture;  // null: not drawn
    Color4 tint;
    std::vector<AttachmentData::Influence> influences;
    std::vector<int> ends;
    std::vector<Point> uvs;
    std::vector<uint16_t> triangles;
};

struct SkeletonData::Parts {
    struct Bone {
        std::string name;
        int parent = -1;
        JointPose rest;
        bool turnsWithParent = true, growsWithParent = true;
    };
    struct Slot {
        std::string name;
        int bone = 0;
        std::array<float, 4> color = {1, 1, 1, 1};
        std::string attachment;
        bool additive = false;
    };
    struct Skin {
        std::string name;
        std::map<std::pair<int, std::string>, AttachmentData> attachments;  // by slot and name
    };

    struct Curve {
        bool stepped = false;
        std::vector<Point> way;  // none: straight
        float at(float t) const;
    };
    struct Key {
        float time = 0;
        float values[4] = {};
        Curve curve;  // on the way to the next one
    };
    enum class Motion { Rotate, Translate, Scale, Shear, Color };
    struct Track {
        Motion motion;
        int target;  // a bone, for colours a slot
        std::vector<Key> keys;
    };
    struct Change {  // of a slot's attachment
        float time;
        std::string attachment;
    };
    struct Order {
        float time;
        std::vector<int> slots;
    };
    struct Event {
        float time;
        SkeletonEvent event;
    };
    struct Animation {
        std::string name;
        float duration = 0;
        std::vector<Track> tracks;
        std::vector<std::pair<int, std::vector<Change>>> changes;  // by slot
        std::vector<Order> orders;
        std::vector<Event> events;
    };

    bool read(const std::string& file, float scale);
    int findBone(const std::string& name) const;  // −1 when there is none, as in the others
    int findSlot(const std::string& name) const;
    const Animation* findAnimation(const std::string& name) const;
    const AttachmentData* findAttachment(const std::string& skin, int slot, const std::string& name) const;

    // The picture of an attachment: from the atlas, else a file in the pictures' folder.
    std::string pictureFile(const std::string& path) const;  // "" when the atlas has it or there is none
    Picture findPictureOf(const std::string& path) const;
    // What to hang into the slot. Attachments that the file doesn't know, such as new clothes, lie where the file
    // places the attachment that is named like the slot. Null when there is no picture.
    Ref<Attachment> build(const std::string& skin, int slot, const std::string& name) const;

    std::string pictures;  // the folder, ends with "/"
    float scale = 1;
    Ref<SkeletonAtlas> atlas;
    std::vector<Bone> bones;  // parents first
    std::vector<Slot> slots;  // in drawing order
    std::vector<Skin> skins;
    std::vector<Animation> animations;
    std::map<std::string, SkeletonEvent> events;
};

struct SkeletonRenderer::Pose {
    struct Slot {
        Ref<Attachment> attachment;  // null: clear
        std::string awaited;         // the attachment that is being loaded
        bool played = false;         // an animation shows something else at the moment
        Ref<Attachment> playedAttachment;
        std::array<float, 4> color;
        bool visible = true;
        int rank = 0;

        Attachment* shown() const { return played ? playedAttachment : attachment; }
    };

    explicit Pose(SkeletonData* data);
    void restBones();
    void settle();  // brings the places up to date
    Point place(const Attachment& attachment, int slot, std::size_t corner) const;

    Ref<SkeletonData> data;
    const SkeletonData::Parts& parts;
    std::string skin;
    std::vector<JointPose> bones;
    std::vector<Transform> places;  // of the bones in the skeleton
    std::vector<Slot> slots;
    std::vector<int> order;
    const std::vector<int>* playedOrder = nullptr;
    bool stale = true;    // the places are not up to date
    bool ranked = false;  // a rank was set since the last sorting
};
