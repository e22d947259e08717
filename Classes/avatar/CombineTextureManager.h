#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/core/CSingleton.h"
#include "engine/draw/Texture.h"

// Where a picture lies in a combination.
struct CTOneFileData {
    std::string name;  // as it was given; of a sheet's frame, its name there
    Rect rect;         // on the page, in pixels from the top left; without the clear edges that were cut off
    Point offset;      // those edges, left and bottom; of a frame, its own offset
    Size originalSize;
    int page = 0;  // from 1; 0: it was refused
    Ref<Texture> texture;
};

// Where packing goes on: behind the last picture of the last row.
struct PackCursor {
    float x = 0, y = 0;
    int page = 1;
    float rowHeight = 0;
};
// Finds a place for every picture that has none, row by row, one pixel apart. What is left after a row waits for the
// next; a page on which a whole row stays empty is full. Pictures without a size, and those larger than a page, are
// left out.
void packPictures(std::vector<CTOneFileData*>& pictures, Size page, PackCursor& cursor);

// Cuts the clear edges off. Answers what is left, from the bottom left; of a clear picture one pixel.
Rect getVisibleRect(Image& image);

// A picture on a larger clear canvas: four little-endian numbers (canvas width and height, left and bottom edge), then
// a PNG. Nothing when they don't fit each other.
Image readIpng(const std::vector<uint8_t>& file);

// Packs many small pictures into a few large textures, at once.
//   CombineTextureManager::getInstance()->setCombineTexture("shirt", files, {1024, 1024});
//   auto picture = CombineTextureManager::getInstance()->getCombineTextureData("shirt", files[0]);
class CombineTextureManager : public Object, public CSingleton<CombineTextureManager> {
public:
    // Sheets: "a;b;" adds the frames of a.plist and b.plist. A combination of the same name is replaced. Files that
    // don't exist are left out; if none does, nothing happens.
    void setCombineTexture(const std::string& name, const std::vector<std::string>& files, Size page,
                           bool trims = false, Texture::Format format = Texture::Format::RGBA8888,
                           const std::string& sheets = "", const Method<std::string>& done = nullptr);
    bool isCombineTextureExist(const std::string& name) const { return combinations_.contains(name); }
    void removeCombineTexture(const std::string& name);

    // Of a file that isn't there: null, 0 and empty rectangles.
    Texture* getCombineTexture(const std::string& name, const std::string& file) const;
    int getCombineTextureAtlasIndex(const std::string& name, const std::string& file) const;  // the page
    Rect getCombineTextureRect(const std::string& name, const std::string& file) const;
    Rect getCombineTextureOriginRect(const std::string& name, const std::string& file) const;  // offset, original size
    CTOneFileData getCombineTextureData(const std::string& name, const std::string& file) const;

private:
    const CTOneFileData* find(const std::string& name, const std::string& file) const;

    std::map<std::string, std::vector<CTOneFileData>> combinations_;
};
