/*
 * Maps picture names to frames, which are parts of a texture. addSheet() reads a property list,
 * finds its texture, turns the entries into Frames and tags them with the list's name, by which
 * removeSheet() takes them out again. findPicture() looks for both kinds of picture: a file of
 * that name goes before a frame from the loaded sheets.
 */
#include <algorithm>
#include <cmath>
#include <cstring>
#include <unordered_map>

#include "engine/base/Format.h"
#include "engine/base/Values.h"
#include "engine/draw/Texture.h"
#include "engine/io/Files.h"
#include "engine/io/PropertyList.h"

Frame* Frame::create(Texture* texture, const Rect& rect) {
    auto* frame = make<Frame>();
    frame->texture = texture;
    frame->rect = rect;
    frame->size = rect.size;
    return frame;
}

// The whole texture as one frame; a null texture gives null.
Frame* Frame::create(Texture* texture) {
    return texture ? create(texture, {Point(), texture->getContentSize()}) : nullptr;
}

struct FrameCache::State {
    struct Entry {
        Ref<Frame> frame;
        std::string sheet;
    };
    std::unordered_map<std::string, Entry> frames;
    std::vector<std::string> sheets;
};

FrameCache::FrameCache() : state_(std::make_unique<State>()) {}
// Defined here, where State is complete, because unique_ptr needs that to delete it.
FrameCache::~FrameCache() = default;

FrameCache& FrameCache::get() {
    static FrameCache cache;
    return cache;
}

namespace {

// The numbers in texts such as "{{2,2},{64,32}}"; missing ones count as 0.
Rect readRect(const Object* object) {
    auto* text = dynamic_cast<const String*>(object);
    float numbers[4] = {};
    const char* at = text ? text->value.c_str() : "";
    for (float& number : numbers) {
        while (*at && !std::strchr("+-.0123456789", *at)) ++at;
        char* end = nullptr;
        // "{5,-3}" gives 5 and -3; then the text is at its end, strtof converts nothing and the
        // other two become 0.
        number = std::strtof(at, &end);
        at = end;
    }
    return {numbers[0], numbers[1], numbers[2], numbers[3]};
}

// Three generations of packers name the same things differently.
Frame* readFrame(const Dictionary& entry, Texture* texture) {
    auto number = [&](const char* name) {
        auto* text = entry.get<String>(name);
        return text ? static_cast<float>(text->doubleValue()) : 0;
    };
    // Entries with plain numbers are finished in this branch. Without an original size the frame
    // keeps that of its rect.
    if (entry.get("width")) {
        auto* frame = Frame::create(texture, {number("x"), number("y"), number("width"), number("height")});
        frame->offset = {number("offsetX"), number("offsetY")};
        if (entry.get("originalWidth"))
            frame->size = {std::abs(number("originalWidth")), std::abs(number("originalHeight"))};
        return frame;
    }

    auto either = [&](const char* name, const char* newer) {
        return entry.get(name) ? entry.get(name) : entry.get(newer);
    };
    auto* frame = Frame::create(texture, readRect(either("frame", "textureRect")));
    auto* rotated = dynamic_cast<String*>(either("rotated", "textureRotated"));
    frame->rotated = rotated && rotated->boolValue();
    // Sizes are those of the upright picture.
    if (frame->rotated) std::swap(frame->rect.size.width, frame->rect.size.height);
    frame->offset = readRect(either("offset", "spriteOffset")).origin;
    if (auto* whole = either("sourceSize", "spriteSourceSize")) {
        // A pair such as "{64,32}" fills the first two numbers, so the size arrives as the origin.
        Point size = readRect(whole).origin;
        frame->size = {size.x, size.y};
    }
    return frame;
}

std::string withoutExtension(const std::string& name) { return name.substr(0, name.find_last_of('.')); }

Texture* textureOfSheet(const std::string& list, const Dictionary& root) {
    auto* about = root.get<Dictionary>("metadata");
    auto* name = about ? about->get<String>("textureFileName") : nullptr;
    if (!name) return TextureCache::get().add(withoutExtension(list) + ".png");
    // The name is relative to the list: "ui/a.plist" with "b.png" gives "ui/b.png". Without a
    // slash, npos + 1 is 0 and no folder is put in front.
    return TextureCache::get().add(list.substr(0, list.find_last_of('/') + 1) + name->value);
}

}  // namespace

bool FrameCache::addSheet(const std::string& list) { return addSheet(list, nullptr); }

bool FrameCache::addSheet(const std::string& list, Texture* texture) {
    // A list already read counts as success without reading it again, even when another texture is
    // passed in.
    if (std::count(state_->sheets.begin(), state_->sheets.end(), list)) return true;
    Dictionary* root = readPropertyList(list);
    Dictionary* frames = root ? root->get<Dictionary>("frames") : nullptr;
    if (frames && !texture) texture = textureOfSheet(list, *root);
    if (!frames || !texture) {
        logLine("no picture sheet: %s", list);
        return false;
    }
    for (const auto& name : frames->keys())
        if (auto* entry = frames->get<Dictionary>(name)) add(name, readFrame(*entry, texture), list);
    // Noted only at the end, so that a list that failed can be tried again.
    state_->sheets.push_back(list);
    return true;
}

void FrameCache::add(const std::string& name, Frame* frame) { add(name, frame, ""); }

// Names are global: the first one stays.
void FrameCache::add(const std::string& name, Frame* frame, const std::string& sheet) {
    if (!frame) return;
    frame->name = name;
    // try_emplace leaves a taken name alone. The frame there keeps the tag of its own sheet, so
    // removing the later sheet doesn't remove it.
    state_->frames.try_emplace(name, State::Entry{frame, sheet});
}

void FrameCache::removeSheet(const std::string& list) {
    if (!std::erase(state_->sheets, list)) return;
    std::erase_if(state_->frames, [&](const auto& entry) { return entry.second.sheet == list; });
}

Frame* FrameCache::get(const std::string& name) const {
    auto place = state_->frames.find(name);
    return place == state_->frames.end() ? nullptr : place->second.frame.get();
}

void FrameCache::removeAll() {
    state_->frames.clear();
    state_->sheets.clear();
}

Frame* findPicture(const std::string& name) {
    if (name.empty()) return nullptr;
    Frame* frame = FrameCache::get().get(name);
    // The frame is returned at once only if no file has its name. Otherwise the file is loaded,
    // and the frame, or null, is the answer when that fails.
    if (frame && !Files::get().exists(name)) return frame;
    Texture* texture = TextureCache::get().add(name);
    return texture ? Frame::create(texture) : frame;
}
