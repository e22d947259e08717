#include <algorithm>
#include <cmath>

#include "engine/anim/SkeletonParts.h"
#include "engine/base/Format.h"

static Method<SkeletonRenderer*, std::string> lateAttachmentListener;

// --- The pose

SkeletonRenderer::Pose::Pose(SkeletonData* shared)
    : data(shared),
      parts(shared->parts()),
      bones(parts.bones.size()),
      places(bones.size()),
      slots(parts.slots.size()) {}

void SkeletonRenderer::Pose::restBones() {
    for (std::size_t i = 0; i < bones.size(); ++i) bones[i] = parts.bones[i].rest;
    stale = true;
}

void SkeletonRenderer::Pose::settle() {
    if (!stale) return;
    stale = false;
    for (std::size_t i = 0; i < bones.size(); ++i) {
        const auto& bone = parts.bones[i];
        places[i] = bones[i].toTransform();
        if (bone.parent < 0) continue;
        Transform parent = places[bone.parent];
        Point origin = parent.apply(bones[i].position);
        if (!bone.turnsWithParent || !bone.growsWithParent) {
            float x = std::hypot(parent.a, parent.b), y = std::hypot(parent.c, parent.d);
            if (bone.growsWithParent)
                parent = {x, 0, 0, y, 0, 0};
            else if (bone.turnsWithParent && x > 0)
                parent = {parent.a / x, parent.b / x, -parent.b / x, parent.a / x, 0, 0};
            else
                parent = {};
        }
        places[i] = places[i] * parent;
        places[i].tx = origin.x;
        places[i].ty = origin.y;
    }
}

Point SkeletonRenderer::Pose::place(const Attachment& attachment, int slot, std::size_t corner) const {
    Point sum;
    for (int i = corner ? attachment.ends[corner - 1] : 0; i < attachment.ends[corner]; ++i) {
        const auto& influence = attachment.influences[i];
        int bone = influence.bone < 0 ? parts.slots[slot].bone : influence.bone;
        sum += places[bone].apply(influence.point) * influence.weight;
    }
    return sum;
}

// --- Creation

static Ref<SkeletonData> load(const std::string& json, const std::string& atlas, float scale) {
    return SkeletonData::create(json, SkeletonAtlas::create(atlas), scale);
}

SkeletonRenderer* SkeletonRenderer::create(const std::string& json, const std::string& atlas, float scale) {
    return createWithData(load(json, atlas, scale));
}

SkeletonRenderer* SkeletonRenderer::createWithData(SkeletonData* data) {
    return data ? make<SkeletonRenderer>(data) : nullptr;
}

SkeletonRenderer* SkeletonRenderer::createWithFile(const std::string& json, const std::string& atlas, float scale,
                                                   const std::string&, SkeletonData* data) {
    return data ? createWithData(data) : create(json, atlas, scale);
}

SkeletonRenderer::SkeletonRenderer(SkeletonData* data) : pose_(std::make_unique<Pose>(data)) { setToSetupPose(); }
SkeletonRenderer::~SkeletonRenderer() = default;

// --- Bones and slots

std::optional<SkeletonRenderer::BonePose> SkeletonRenderer::findBone(const std::string& name) const {
    int bone = pose_->parts.findBone(name);
    if (bone < 0) return std::nullopt;
    pose_->settle();
    const Transform& t = pose_->places[bone];
    return BonePose{t.tx, t.ty, std::atan2(t.b, t.a) * static_cast<float>(180 / M_PI), std::hypot(t.a, t.b),
                    std::hypot(t.c, t.d)};
}

bool SkeletonRenderer::hasSlot(const std::string& slot) const { return pose_->parts.findSlot(slot) >= 0; }

bool SkeletonRenderer::setAttachment(const std::string& slot, const std::string& attachment) {
    return attach(slot, attachment, pose_->skin, false);
}

bool SkeletonRenderer::setAttachment(const std::string& slot, const std::string& attachment, bool later) {
    return attach(slot, attachment, pose_->skin, later);
}

bool SkeletonRenderer::setAttachmentBySkin(const std::string& slot, const std::string& attachment,
                                           const std::string& skin, bool later) {
    return attach(slot, attachment, skin, later);
}

void SkeletonRenderer::setLateAttachmentListener(const Method<SkeletonRenderer*, std::string>& listener) {
    lateAttachmentListener = listener;
}

bool SkeletonRenderer::attach(const std::string& slotName, const std::string& name, const std::string& skin,
                              bool later) {
    int index = pose_->parts.findSlot(slotName);
    if (index < 0) return false;
    Pose::Slot& slot = pose_->slots[index];
    bool clears = name.empty() || name == "empty";
    if (clears || (slot.attachment && slot.attachment->name == name)) {
        slot.awaited.clear();
        if (clears) slot.attachment = nullptr;
        return true;
    }
    if (later) {
        const AttachmentData* data = pose_->parts.findAttachment(skin, index, name);
        std::string file = pose_->parts.pictureFile(data ? data->path : name);
        if (!file.empty() && !TextureCache::get().get(file)) {
            slot.awaited = name;
            TextureCache::get().addAsync(file,
                                         [self = Weak<SkeletonRenderer>(this), index, name, skin, file](Texture*) {
                                             if (!self) return;
                                             Pose::Slot& slot = self->pose_->slots[index];
                                             if (slot.awaited != name)
                                                 return;  // something else was hung there meanwhile
                                             slot.awaited.clear();
                                             auto attachment = self->pose_->parts.build(skin, index, name);
                                             if (!attachment) return;
                                             slot.attachment = attachment;
                                             lateAttachmentListener(self, file);
                                         });
            return true;
        }
    }
    auto attachment = pose_->parts.build(skin, index, name);
    if (!attachment) return false;
    slot.awaited.clear();
    slot.attachment = attachment;
    return true;
}

std::string SkeletonRenderer::getAttachment(const std::string& slot) const {
    int index = pose_->parts.findSlot(slot);
    const Attachment* shown = index < 0 ? nullptr : pose_->slots[index].shown();
    return shown ? shown->name : "";
}

std::vector<Point> SkeletonRenderer::getAttachmentVertices(const std::string& slot) const {
    std::vector<Point> points;
    int index = pose_->parts.findSlot(slot);
    const Attachment* shown = index < 0 ? nullptr : pose_->slots[index].shown();
    if (!shown) return points;
    pose_->settle();
    for (std::size_t i = 0; i < shown->ends.size(); ++i) points.push_back(pose_->place(*shown, index, i));
    return points;
}

bool SkeletonRenderer::isItemAttachmentLoaded(int itemId) const {
    std::string start = std::to_string(itemId) + "-";
    return std::any_of(pose_->slots.begin(), pose_->slots.end(), [&](const Pose::Slot& slot) {
        return slot.attachment && slot.attachment->name.starts_with(start);
    });
}

void SkeletonRenderer::setSlotVisible(const std::string& slot, bool visible) {
    int index = pose_->parts.findSlot(slot);
    if (index >= 0) pose_->slots[index].visible = visible;
}

void SkeletonRenderer::setDrawOrder(const std::string& slot, int order) {
    int index = pose_->parts.findSlot(slot);
    if (index < 0) return;
    pose_->slots[index].rank = order;
    pose_->ranked = true;
}

void SkeletonRenderer::sortDrawOrder() {
    if (!pose_->ranked) return;
    pose_->ranked = false;
    std::stable_sort(pose_->order.begin(), pose_->order.end(),
                     [&](int a, int b) { return pose_->slots[a].rank < pose_->slots[b].rank; });
}

bool SkeletonRenderer::setSkin(const std::string& skin) {
    const auto& skins = pose_->parts.skins;
    if (std::none_of(skins.begin(), skins.end(), [&](const auto& known) { return known.name == skin; })) {
        logLine("There is no skin %s", skin);
        return false;
    }
    bool first = pose_->skin.empty();
    pose_->skin = skin;
    for (std::size_t i = 0; i < pose_->slots.size(); ++i) {
        auto& slot = pose_->slots[i];
        std::string name = slot.attachment ? slot.attachment->name : first ? pose_->parts.slots[i].attachment : "";
        if (name.empty() || !pose_->parts.findAttachment(skin, static_cast<int>(i), name)) continue;
        if (auto attachment = pose_->parts.build(skin, static_cast<int>(i), name)) slot.attachment = attachment;
    }
    return true;
}

void SkeletonRenderer::setToSetupPose() {
    setBonesToSetupPose();
    setSlotsToSetupPose();
}

void SkeletonRenderer::setBonesToSetupPose() { pose_->restBones(); }

void SkeletonRenderer::setSlotsToSetupPose() {
    pose_->order.resize(pose_->slots.size());
    pose_->playedOrder = nullptr;
    for (std::size_t i = 0; i < pose_->slots.size(); ++i) {
        auto& slot = pose_->slots[i];
        const auto& rest = pose_->parts.slots[i];
        pose_->order[i] = static_cast<int>(i);
        slot.color = rest.color;
        slot.played = false;
        slot.awaited.clear();
        slot.attachment =
            rest.attachment.empty() ? nullptr : pose_->parts.build(pose_->skin, static_cast<int>(i), rest.attachment);
    }
}

// --- Drawing

Rect SkeletonRenderer::getShownBox() const {
    Point least(INFINITY, INFINITY), most(-INFINITY, -INFINITY);
    pose_->settle();
    for (std::size_t i = 0; i < pose_->slots.size(); ++i) {
        const Attachment* shown = pose_->slots[i].shown();
        if (!shown || !shown->texture || !pose_->slots[i].visible) continue;
        for (std::size_t corner = 0; corner < shown->ends.size(); ++corner) {
            Point p = pose_->place(*shown, static_cast<int>(i), corner);
            least = {std::min(least.x, p.x), std::min(least.y, p.y)};
            most = {std::max(most.x, p.x), std::max(most.y, p.y)};
        }
    }
    return least.x <= most.x ? Rect(least, {most.x - least.x, most.y - least.y}) : Rect();
}

void SkeletonRenderer::draw(Renderer& renderer, const DrawState& state) {
    Color4 tint = tintOver(state.tint);
    if (tint.a == 0) return;
    pose_->settle();
    static std::vector<Vertex> vertices;  // keeps its memory from frame to frame
    for (int index : pose_->playedOrder ? *pose_->playedOrder : pose_->order) {
        const auto& slot = pose_->slots[index];
        const Attachment* shown = slot.shown();
        if (!shown || !shown->texture || !slot.visible) continue;

        auto part = [&](int node, int own, float color) {
            return static_cast<uint8_t>(static_cast<float>(node * own) / 255 * std::clamp(color, 0.f, 1.f));
        };
        Color4 color{part(tint.r, shown->tint.r, slot.color[0]), part(tint.g, shown->tint.g, slot.color[1]),
                     part(tint.b, shown->tint.b, slot.color[2]), part(tint.a, shown->tint.a, slot.color[3])};
        if (color.a == 0) continue;

        vertices.clear();
        for (std::size_t i = 0; i < shown->ends.size(); ++i) {
            Point p = state.transform.apply(pose_->place(*shown, index, i));
            vertices.push_back({p.x, p.y, shown->uvs[i].x, shown->uvs[i].y, color});
        }
        Blend blend = pose_->parts.slots[index].additive ? Blend::Additive : blend_;
        renderer.triangles(shown->texture, vertices.data(), static_cast<int>(vertices.size()), shown->triangles.data(),
                           static_cast<int>(shown->triangles.size()), blend, getShader());
    }
}
