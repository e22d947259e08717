#include "Classes/room/people/SmallFigure.h"

#include <algorithm>
#include <map>

#include "Classes/core/player/clothesItemDetail.h"
#include "Classes/core/tables/ItemXMLManager.h"
#include "engine/anim/Armature.h"
#include "engine/base/Format.h"
#include "engine/io/Files.h"

namespace SmallFigure {
namespace {

constexpr int kLayersOfBothViews[] = {
    107,   108,   207,   208,   217,   315,   322,   416,   519,   612,   618,    712,   718,   812,
    818,   912,   918,   1007,  1008,  1017,  1107,  1108,  1117,  10401, 10402,  30101, 30102, 32101,
    32102, 40302, 40601, 40602, 40701, 40702, 40801, 40802, 40901, 40902, 41001,  41002, 41101, 41102,
    51101, 51102, 61101, 61102, 61103, 61104, 61302, 71101, 71102, 71103, 71104,  71301, 71302, 81101,
    81102, 81103, 81104, 81302, 91101, 91102, 91103, 91104, 91301, 91302, 100501, 100502};
constexpr int kFrontLayers[] = {301, 302, 314, 320, 323, 713, 913, 30103, 30104, 40301, 61301, 81301};
constexpr int kBackLayer = 117;

void hide(Armature* figure, const std::string& name) {
    if (Bone* bone = figure ? figure->getBone(name) : nullptr) bone->wear(nullptr);
}

// Null when there is no such picture.
Skin* findSkin(int itemId, const std::string& part, Pictures pictures) {
    if (pictures == Pictures::Frames) {
        Frame* frame = FrameCache::get().get(format("%d_%s.png", itemId, part));
        return frame ? make<Skin>(frame) : nullptr;
    }
    const std::string file = format("character/fernkinmini/%d_%s.png", itemId, part);
    return Files::get().exists(file) ? Skin::create(file) : nullptr;
}

// Among the single files, a face at rest is the first of its numbered pictures.
Skin* restingSkin(int itemId, const std::string& bone, Pictures pictures) {
    const bool numbered = pictures == Pictures::Files && (bone.ends_with("302") || bone.ends_with("303"));
    Skin* first = numbered ? findSkin(itemId, bone + "_0", pictures) : nullptr;
    return first ? first : findSkin(itemId, bone, pictures);
}

std::map<std::string, int>& sheetUsers() {
    static auto* users = new std::map<std::string, int>;  // avatars may outlive the statics
    return *users;
}

// Faces change all the time, so each is made once. They are forgotten whenever a sheet goes.
std::map<const Frame*, Ref<Skin>>& faces() {
    static auto* faces = new std::map<const Frame*, Ref<Skin>>;
    return *faces;
}

Skin* findFace(int itemId, const std::string& bone, const std::string& event) {
    static std::string name;  // keeps its room
    name.clear();
    name.append(std::to_string(itemId)).append("_").append(bone).append("_").append(event).append(".png");
    Frame* frame = FrameCache::get().get(name);
    if (!frame) return nullptr;
    Ref<Skin>& face = faces()[frame];
    if (!face) face = make<Skin>(frame);
    return face;
}

}  // namespace

void stripFront(Armature* figure, const std::vector<std::string>& except) {
    auto strip = [&](int layer) {
        const std::string name = std::to_string(layer);
        if (std::ranges::find(except, name) == except.end()) hide(figure, name);
    };
    std::ranges::for_each(kLayersOfBothViews, strip);
    std::ranges::for_each(kFrontLayers, strip);
}

void stripBack(Armature* figure) {
    for (int layer : kLayersOfBothViews) hide(figure, format("b%d", layer));
    hide(figure, format("b%d", kBackLayer));
}

bool wear(Armature* figure, int itemId, const std::vector<std::string>& bones, Pictures pictures) {
    bool hasFace = false;
    for (const auto& name : bones) {
        Bone* bone = figure && name != "0" ? figure->getBone(name) : nullptr;
        if (!bone) continue;
        bone->wear(restingSkin(itemId, name, pictures));
        hasFace |= name == kFaceBone;
    }
    return hasFace;
}

bool dress(Armature* figure, const clothesItemDetail& cloth) {
    return wear(figure, cloth.itemID, cloth.clothesPositions, Pictures::Files);
}

void dress(Armature* figure, const Outfit& outfit) {
    std::vector<int> worn;
    for (const ClothCopy& copy : outfit)
        if (copy.state == kClothWorn) worn.push_back(copy.itemId);
    dress(figure, worn);
}

void dress(Armature* figure, const std::vector<int>& itemIds) {
    for (int itemId : itemIds)
        if (auto* cloth = ItemXMLManager::getInstance()->createClothItemObjectByItemId(itemId)) dress(figure, *cloth);
}

void changeFace(Armature* figure, Bone* bone, int faceItemId, const std::string& event, Pictures pictures) {
    if (!figure || !bone || (bone != figure->getBone(kFaceBone) && bone != figure->getBone("303"))) return;
    Skin* skin = pictures == Pictures::Frames ? findFace(faceItemId, bone->getName(), event)
                                              : findSkin(faceItemId, bone->getName() + "_" + event, pictures);
    if (skin) bone->wear(skin);
}

Sheets::~Sheets() {
    for (const auto& file : files_) {
        if (--sheetUsers()[file] > 0) continue;
        sheetUsers().erase(file);
        FrameCache::get().removeSheet(file);
        faces().clear();
    }
}

void Sheets::load(int itemId) {
    const std::string file = format("character/fernkinminiPlist/%d.plist", itemId);
    if (!Files::get().exists(file)) return;
    FrameCache::get().addSheet(file);
    files_.push_back(file);
    ++sheetUsers()[file];
}

}  // namespace SmallFigure
