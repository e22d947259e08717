#pragma once

#include <string>
#include <vector>

#include "Classes/core/player/Bag.h"

class Armature;
class Bone;
class clothesItemDetail;

// Clothes on the small figure. Each layer of clothing is a bone of the armature, named by a number ("b" in front on the
// back view); the item table says which bones a cloth covers. Of two clothes on one bone the later one shows.
//
// A screen that shows the player:
//   auto* figure = Armature::create(SmallFigure::kFront);
//   SmallFigure::dress(figure, me().bag.worn);
//
// A null figure is left alone everywhere.
namespace SmallFigure {

constexpr const char* kFront = "nanzhuang(zhengmian)";
constexpr const char* kFaceBone = "302";

// Where the pictures come from: avatars in rooms load a sheet for each cloth, single figures read single files.
enum class Pictures { Frames, Files };

// Hide all layers.
void stripFront(Armature* figure, const std::vector<std::string>& except = {});
void stripBack(Armature* figure);

// Bones without a picture are hidden. True when the face is among them.
bool wear(Armature* figure, int itemId, const std::vector<std::string>& bones, Pictures pictures);

// The front view, from single files.
bool dress(Armature* figure, const clothesItemDetail& cloth);  // worn or not; true when it is a face
void dress(Armature* figure, const Outfit& outfit);            // what the player wears of it
void dress(Armature* figure, const std::vector<int>& itemIds);

// For the figure's frame events: those of the face's bones name its next picture, as in a blink.
void changeFace(Armature* figure, Bone* bone, int faceItemId, const std::string& event, Pictures pictures);

// Keeps the sheets of some clothes loaded. A sheet goes when the last one who needs it does.
class Sheets {
public:
    Sheets() = default;
    Sheets(const Sheets&) = delete;
    Sheets& operator=(const Sheets&) = delete;
    ~Sheets();

    void load(int itemId);

private:
    std::vector<std::string> files_;
};

}  // namespace SmallFigure
