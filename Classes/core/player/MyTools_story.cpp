// What the story world asks of the player's state.
#include <set>

#include "Classes/core/Hooks.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/core/player/clothesItemDetail.h"
#include "Classes/core/tables/ItemXMLManager.h"
#include "Classes/core/util/LocalXml.h"
#include "engine/anim/Skeleton.h"
#include "engine/base/Format.h"
#include "engine/base/Values.h"
#include "engine/io/Files.h"
#include "engine/io/Xml.h"

// Ids of clothes that nobody owns, apart from the server's and the device's own.
constexpr int kFirstDefaultUid = 29870624;

static Outfit wearing(const std::vector<int>& clothIds) {
    Outfit outfit;
    for (int id : clothIds) outfit.push_back({kFirstDefaultUid + static_cast<int>(outfit.size()), id, kClothWorn});
    return outfit;
}

static Array* recordsOf(const Outfit& outfit) {
    auto* records = Array::create();
    for (const auto& copy : outfit)
        records->add(ItemXMLManager::getInstance()->createClothItemObjectByItemId(copy.itemId, copy.uid,
                                                                                  copy.state != kClothFree));
    return records;
}

static Outfit inState(Outfit outfit, ClothState state) {
    std::erase_if(outfit, [=](const ClothCopy& copy) { return copy.state != state; });
    return outfit;
}

static Outfit joined(Outfit first, const Outfit& second) {
    first.insert(first.end(), second.begin(), second.end());
    return first;
}

static Outfit unnumbered(Outfit outfit) {
    for (auto& copy : outfit) copy.uid = 0;
    return outfit;
}

Array* MyTools::getStoryClothArray() {
    Outfit all, player, housekeeper = wearing(xx_myHouseKeeperClothes);
    if (!storyClothes.empty()) {
        all = joined(storyClothes, housekeeper);
        player = inState(storyClothes, kClothWorn);
    } else if (!storyHouseClothes.empty()) {
        player = inState(bag.worn, kClothWorn);
        all = joined(housekeeper, player);
    } else {
        all = joined(bag.worn, bag.wornByHousekeeper);
        player = inState(all, kClothWorn);
        housekeeper = inState(all, kClothOnHousekeeper);
    }
    return Array::create({recordsOf(all), recordsOf(unnumbered(player)), recordsOf(unnumbered(housekeeper))});
}

Outfit MyTools::getStoryFigureClothes(bool isHousekeeper, const std::vector<int>& clothIds) const {
    const auto& ids = isHousekeeper ? xx_myHouseKeeperClothes : clothIds;
    return ids.empty() ? bag.clothes : wearing(ids);
}

void MyTools::setNewStoryNpcBy(Node* figure, const Array* clothIds) {
    hooks().dressStoryFigure(figure, toNumbers(clothIds));
}

static std::string progressFile() { return format("taskInfoNew%d.xml", MyTools::getSelfUserId()); }
static std::string worldName(int world) { return format("Workld%d", world); }

void MyTools::setNewNpcXml() {
    if (LocalXml::exists(progressFile()) || newRoomMission < 1) return;
    newRoomMission = 1;
    LocalXml(progressFile(), "NPC").save();
}

void MyTools::delChildrenFromNpcXml() {
    if (!LocalXml::exists(progressFile())) return;
    LocalXml file(progressFile(), "NPC");
    if (auto* world = file.root()->FirstChildElement(worldName(newRoomWorld).c_str())) world->DeleteChildren();
    file.save();
}

void MyTools::saveNewNpcXml(int id, int x, int y, bool exists, int furnitureUid) {
    LocalXml file(progressFile(), "NPC");
    std::string name = worldName(newRoomWorld);
    auto* world = file.root()->FirstChildElement(name.c_str());
    if (!world) {
        world = file.root()->InsertNewChildElement(name.c_str());
        world->SetAttribute("ID", newRoomWorld);
    }
    auto* item = LocalXml::findById(world, id);
    bool wasGone = item && item->IntAttribute("isExsit") == 0;  // what is gone stays gone
    if (!item) item = world->InsertNewChildElement("Item");
    item->SetAttribute("ID", id);
    item->SetAttribute("X", x);
    item->SetAttribute("Y", y);
    item->SetAttribute("isExsit", exists && !wasGone ? 1 : 0);
    item->SetAttribute("FurnitureUID", furnitureUid);
    file.save();
}

Ref<SkeletonData> MyTools::femaleSkeletonData, MyTools::maleSkeletonData;

void MyTools::saveSpineDataInMemory() {
    femaleSkeletonData = nullptr;
    maleSkeletonData = nullptr;
}

void MyTools::clearSpineSlot(SkeletonAnimation* figure) {
    if (!figure) return;
    if (spineMainSlots_.empty()) {
        XmlTable table("table/spineMainSlot.xml");
        for (XmlRow row : table.root()) spineMainSlots_.push_back(row.text("ID"));
    }
    for (const auto& slot : spineMainSlots_) figure->setAttachment(slot, "empty");
}

void MyTools::spineJsonMod(const std::string& file) { spineJsonMod2(Files::get().getFileContent(file), file); }

void MyTools::spineJsonMod2(const std::string& json, const std::string& file) {
    constexpr std::string_view kPath = "\"path\":\"";
    std::string kept;
    std::size_t at = 0;
    for (std::size_t entry; (entry = json.find(kPath, at)) != std::string::npos;) {
        std::size_t end = entry + kPath.size();
        while (end < json.size() && json[end] != '"') end += json[end] == '\\' ? 2 : 1;
        kept.append(json, at, entry - at);
        at = std::min(end + 1, json.size());
        if (at < json.size() && json[at] == ',')
            ++at;
        else if (kept.ends_with(','))
            kept.pop_back();  // it was the last entry
    }
    kept.append(json, at);
    std::string path = Files::get().fullPath(file);
    if (path.starts_with('/') && !json.empty()) Files::get().write(path, kept);
}

// Each name once, where it first stands.
static void dropRepeats(std::vector<std::string>& names) {
    std::set<std::string> known;
    std::erase_if(names, [&](const std::string& name) { return !known.insert(name).second; });
}

void MyTools::addSourceLoadingLayer(const Method<>& finished, std::vector<std::string> atlases,
                                    std::vector<std::string> pictures, float percent, const std::string& tip) {
    dropRepeats(atlases);
    dropRepeats(pictures);
    hooks().showLoading({finished, std::move(atlases), std::move(pictures), percent, tip});
}

void MyTools::addSourceLoadingLayerAfterPercent(float percent, const std::string& tip) {
    hooks().showLoadingProgress(percent, tip);
}
