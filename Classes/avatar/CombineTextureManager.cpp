/*
 * Combines many small pictures on a few large textures and remembers where each one went.
 * setCombineTexture reads files and sheet frames into pieces, packPictures gives them a page and a
 * place, and drawPage copies their pixels and makes the texture. The results are kept under the
 * name of the combination, where the getters look them up by file name. Pages count from 1; page 0
 * marks a picture that has no place. Places on a page count from the top left, trimming offsets
 * from the bottom left.
 */
#include "Classes/avatar/CombineTextureManager.h"

#include <algorithm>
#include <cstring>
#include <set>

#include "Classes/core/util/Text.h"
#include "engine/base/Format.h"
#include "engine/base/Values.h"
#include "engine/io/Files.h"
#include "engine/io/PropertyList.h"

constexpr int kLargestSide = 4096;  // pixels, of pages and canvases

static bool isSane(float width, float height) {
    // Written so that NaN is refused as well, since any comparison with it is false.
    return width >= 1 && height >= 1 && width <= kLargestSide && height <= kLargestSide;
}

// --- Pixels

static Image emptyImage(int width, int height) {
    // Starting with a size_t keeps the whole product out of int. The bytes are zero, so the image
    // begins fully transparent.
    return {width, height, std::vector<uint8_t>(std::size_t{4} * width * height)};
}

static const uint8_t* pixelAt(const Image& image, int x, int y) {
    // Four bytes a pixel, row after row: in an image 10 wide, the pixel at 3, 2 starts at byte 4 ×
    // (2 × 10 + 3) = 92.
    return &image.pixels[4 * (static_cast<std::size_t>(y) * image.width + x)];
}

// Both areas must lie inside; x and y from the top left.
static void copyPixels(const Image& from, int fromX, int fromY, int width, int height, Image& to, int x, int y) {
    // Goes row by row because the images differ in width. The const_cast serves the target, which
    // isn't const itself.
    for (int row = 0; row < height; ++row)
        std::memcpy(const_cast<uint8_t*>(pixelAt(to, x, y + row)), pixelAt(from, fromX, fromY + row),
                    std::size_t{4} * width);
}

static Image cut(const Image& image, int x, int y, int width, int height) {
    Image part = emptyImage(width, height);
    copyPixels(image, x, y, width, height, part, 0, 0);
    return part;
}

// Crops the image in place and returns where the remaining part lay in the old one, counted from
// the bottom left.
Rect getVisibleRect(Image& image) {
    // The borders start the wrong way round, so the first visible pixel sets them all.
    int left = image.width, right = 0, top = image.height, bottom = 0;  // from the top left
    for (int y = 0; y < image.height; ++y)
        for (int x = 0; x < image.width; ++x) {
            const uint8_t* pixel = pixelAt(image, x, y);
            // Colour counts even where alpha is 0; only a pixel of four zeros is invisible.
            if (!pixel[0] && !pixel[1] && !pixel[2] && !pixel[3]) continue;
            left = std::min(left, x);
            right = std::max(right, x + 1);
            top = std::min(top, y);
            bottom = y + 1;
        }
    // right is at least 1 once a pixel was seen. An entirely empty image keeps its bottom left
    // pixel, so that the picture still has a size.
    if (right == 0) {
        left = 0;
        right = 1;
        top = image.height - 1;
        bottom = image.height;
    }
    // Has to be worked out before the image is replaced. In an image 10 high with visible rows 2
    // to 6, bottom is 7, and 3 rows lie below.
    int below = image.height - bottom;
    image = cut(image, left, top, right - left, bottom - top);
    return {static_cast<float>(left), static_cast<float>(below), static_cast<float>(image.width),
            static_cast<float>(image.height)};
}

Image readIpng(const std::vector<uint8_t>& file) {
    constexpr std::size_t kHeader = 16;
    if (file.size() <= kHeader) return {};
    auto number = [&](int index) {
        uint32_t value = 0;
        // The lowest byte comes first: the bytes 2, 1, 0, 0 give 258.
        for (int byte = 3; byte >= 0; --byte) value = value << 8 | file[4 * index + byte];
        return static_cast<int32_t>(value);
    };
    // The header holds the size of the full canvas and the place of the picture on it; the encoded
    // picture follows.
    int width = number(0), height = number(1), left = number(2), below = number(3);
    Image picture = Image::decode(&file[kHeader], file.size() - kHeader);
    // The borders are checked by subtraction, since left plus the width could overflow for a huge
    // left. A picture wider than the canvas makes the right side negative and is refused as well.
    if (!picture || !isSane(static_cast<float>(width), static_cast<float>(height)) || left < 0 || below < 0 ||
        left > width - picture.width || below > height - picture.height)
        return {};
    Image canvas = emptyImage(width, height);
    // below counts from the bottom, rows from the top: on a canvas 100 high, a picture 30 high
    // with 10 below starts at row 60.
    copyPixels(picture, 0, 0, picture.width, picture.height, canvas, left, height - below - picture.height);
    return canvas;
}

// --- Packing

void packPictures(std::vector<CTOneFileData*>& pictures, Size page, PackCursor& cursor) {
    auto fits = [&](const Size& size, float x, float y) {
        return x + size.width <= page.width && y + size.height <= page.height;
    };
    auto waits = [&](const CTOneFileData* picture) {
        // A refused picture has no size, and one larger than an empty page never fits. Neither
        // waits, or the loop below wouldn't end.
        return picture->page == 0 && picture->rect.size != Size() && fits(picture->rect.size, 0, 0);
    };
    // Tall ones first, so that pictures in a row differ little in height. Equal heights keep their
    // order; the caller's list stays sorted.
    std::ranges::stable_sort(pictures, std::ranges::greater(),
                             [](const CTOneFileData* picture) { return picture->rect.size.height; });
    while (std::ranges::any_of(pictures, waits)) {
        bool placed = false;
        for (auto* picture : pictures) {
            const Size& size = picture->rect.size;
            // One that is too wide for the rest of the row is passed over, and a narrower one
            // behind it may still fit. On a page 100 wide, 60, 50 and 30 put 60 at 0 and 30 at 61;
            // 50 waits for the next row.
            if (!waits(picture) || !fits(size, cursor.x, cursor.y)) continue;
            picture->page = cursor.page;
            picture->rect.origin = {cursor.x, cursor.y};
            // Leaves one pixel free between neighbours, as the next row does below.
            cursor.x += size.width + 1;
            cursor.rowHeight = std::max(cursor.rowHeight, size.height);
            placed = true;
        }
        // Returns without moving the cursor, so that the next call goes on in the same row.
        if (std::ranges::none_of(pictures, waits)) return;
        // A pass that placed something opens a row below it, one that placed nothing a new page.
        // There each waiting picture fits at 0, 0, so the loop makes progress.
        cursor =
            placed ? PackCursor{0, cursor.y + cursor.rowHeight + 1, cursor.page} : PackCursor{0, 0, cursor.page + 1};
    }
}

// --- Reading

namespace {

struct Piece : CTOneFileData {
    Image image;  // none: refused
};

Size sizeOf(const Image& image) { return {static_cast<float>(image.width), static_cast<float>(image.height)}; }

Piece readPiece(const std::string& name, bool trims) {
    Piece piece;
    piece.name = name;
    // This format carries its own canvas and offset and is decoded here; the others go to the
    // image loader.
    if (name.find(".ipng") != std::string::npos) {
        auto file = Files::get().read(name);
        if (file) piece.image = readIpng(*file);
    } else {
        piece.image = Image::load(name);
    }
    // Keeps its name but has no size, so it stays on page 0 and is reported later.
    if (!piece.image) return piece;
    // Must be taken before trimming. A picture of 100 × 80 trimmed to 40 × 30 keeps 100 × 80 here
    // and gets 40 × 30 in rect.
    piece.originalSize = sizeOf(piece.image);
    if (trims) piece.offset = getVisibleRect(piece.image).origin;
    piece.rect.size = sizeOf(piece.image);
    return piece;
}

// The frames of a sheet whose names aren't known yet.
void readSheet(const std::string& sheet, std::set<std::string>& known, std::vector<Piece>& pieces) {
    Image picture = Image::load(sheet + ".png");
    if (!picture) return;
    Ref<Dictionary> list = readPropertyList(sheet + ".plist");
    auto* frames = list ? list->get<Dictionary>("frames") : nullptr;
    if (!frames) return;
    for (const auto& name : frames->keys()) {
        auto* frame = frames->get<Dictionary>(name);
        // The full path decides, and the first one wins: files given directly go before frames,
        // earlier sheets before later ones.
        if (!frame || !known.insert(Files::get().fullPath(name)).second) continue;
        auto number = [&](const char* key) {
            auto* text = frame->get<String>(key);
            // A missing key reads as 0; a frame without width or height is thereby refused below.
            return text ? static_cast<float>(text->doubleValue()) : 0;
        };
        Size size(number("width"), number("height"));
        Rect area(number("x"), number("y"), size.width, size.height);
        auto& piece = pieces.emplace_back();
        piece.name = name;
        piece.offset = {number("offsetX"), number("offsetY")};
        piece.originalSize = {std::abs(number("originalWidth")), std::abs(number("originalHeight"))};
        // Sheet coordinates run from the top left, so bottom(), the smaller y, is the upper edge
        // in the picture. The check must come before cut, which copies without looking at borders.
        bool isInside = area.left() >= 0 && area.bottom() >= 0 && isSane(size.width, size.height) &&
                        area.right() <= static_cast<float>(picture.width) &&
                        area.top() <= static_cast<float>(picture.height);
        if (!isInside) continue;
        piece.image = cut(picture, static_cast<int>(area.left()), static_cast<int>(area.bottom()),
                          static_cast<int>(size.width), static_cast<int>(size.height));
        piece.rect.size = sizeOf(piece.image);
    }
}

Ref<Texture> makePage(const Image& page, Texture::Format format) {
    // Any other format gets 16 bits a pixel with 4 for each channel, so it has to be one laid out
    // that way.
    if (format == Texture::Format::RGBA8888) return Texture::create(page);
    std::vector<uint16_t> pixels;
    pixels.reserve(page.pixels.size() / 4);
    for (std::size_t i = 0; i < page.pixels.size(); i += 4) {
        const uint8_t* p = &page.pixels[i];
        // Keeps the upper four bits of each channel, red highest and alpha lowest: FF 80 40 FF
        // becomes F84F.
        pixels.push_back(static_cast<uint16_t>((p[0] & 0xF0) << 8 | (p[1] & 0xF0) << 4 | (p[2] & 0xF0) | p[3] >> 4));
    }
    return Texture::create(pixels.data(), pixels.size() * 2, format, page.width, page.height);
}

// Draws one page and tells its pictures.
void drawPage(int number, const std::string& name, Size size, Texture::Format format,
              const std::vector<CTOneFileData*>& pieces) {
    Image canvas = emptyImage(static_cast<int>(size.width), static_cast<int>(size.height));
    for (auto* piece : pieces) {
        // The cast holds because the lists built in setCombineTexture point to Piece objects only.
        const Image& image = static_cast<Piece*>(piece)->image;
        if (piece->page == number)
            copyPixels(image, 0, 0, image.width, image.height, canvas, static_cast<int>(piece->rect.left()),
                       static_cast<int>(piece->rect.bottom()));
    }
    Ref<Texture> texture = makePage(canvas, format);
    if (texture) texture->setFile(::format("%s_%d.png", name, number));
    // The pictures of a page share its texture. If none could be made, they keep page and place
    // with a null texture.
    for (auto* piece : pieces)
        if (piece->page == number) piece->texture = texture;
}

}  // namespace

// --- The manager

void CombineTextureManager::setCombineTexture(const std::string& name, const std::vector<std::string>& files, Size page,
                                              bool trims, Texture::Format format, const std::string& sheets,
                                              const Method<std::string>& done) {
    // Packing and canvas must agree on whole pixels; with a width of 512.7 a picture could
    // otherwise reach past a canvas of 512.
    page = {std::floor(page.width), std::floor(page.height)};
    if (!isSane(page.width, page.height))
        return logLine("Pictures can't be combined on pages of %f × %f", page.width, page.height);
    std::vector<Piece> pictures, frames;
    std::set<std::string> known;
    for (const auto& file : files) {
        if (!Files::get().exists(file)) continue;
        known.insert(Files::get().fullPath(file));
        pictures.push_back(readPiece(file, trims));
    }
    // When no file exists, an older combination of this name stays and done isn't called.
    if (pictures.empty()) return;
    removeCombineTexture(name);
    std::vector<std::string> sheetNames = split(sheets, ";");
    sheetNames.pop_back();  // what no ";" ends
    for (const auto& sheet : sheetNames) readSheet(sheet, known, frames);

    PackCursor cursor;
    std::vector<CTOneFileData*> all;
    for (auto* pieces : {&pictures, &frames}) {
        std::vector<CTOneFileData*> added;
        // Pointers are taken only now that reading is over; a vector that still grew would move
        // its pieces and leave them dangling.
        for (auto& piece : *pieces) added.push_back(&piece);
        // Files and frames are sorted separately but share the cursor, so the frames continue
        // where the files ended.
        packPictures(added, page, cursor);
        all.insert(all.end(), added.begin(), added.end());
    }
    for (int number = 1; number <= cursor.page; ++number) drawPage(number, name, page, format, all);

    auto& combination = combinations_[name];
    for (auto* piece : all) {
        if (piece->page == 0) logLine("%s can't be combined: it is broken, or larger than a page", piece->name);
        // Stores just the CTOneFileData part: the pixels go with the local pieces, while the
        // page's texture stays referenced. Pictures on page 0 are kept too, without a texture.
        combination.push_back(*piece);
    }
    // Comes last, so that whoever is told can already look the pictures up.
    done(name);
}

void CombineTextureManager::removeCombineTexture(const std::string& name) {
    // The entries hold references to their pages, so they must be gone before the cache looks for
    // unused textures.
    if (combinations_.erase(name)) TextureCache::get().removeUnused();
}

const CTOneFileData* CombineTextureManager::find(const std::string& name, const std::string& file) const {
    auto combination = combinations_.find(name);
    if (combination == combinations_.end()) return nullptr;
    auto data = std::ranges::find(combination->second, file, &CTOneFileData::name);
    // Points into the stored list, so it holds until the combination is removed or built again.
    // Names must match as they were given, not by full path.
    return data == combination->second.end() ? nullptr : &*data;
}

CTOneFileData CombineTextureManager::getCombineTextureData(const std::string& name, const std::string& file) const {
    const CTOneFileData* data = find(name, file);
    return data ? *data : CTOneFileData();
}

Texture* CombineTextureManager::getCombineTexture(const std::string& name, const std::string& file) const {
    const CTOneFileData* data = find(name, file);
    return data ? data->texture.get() : nullptr;
}

int CombineTextureManager::getCombineTextureAtlasIndex(const std::string& name, const std::string& file) const {
    // 0 stands for an unknown picture as well as for one that found no place.
    return getCombineTextureData(name, file).page;
}

Rect CombineTextureManager::getCombineTextureRect(const std::string& name, const std::string& file) const {
    return getCombineTextureData(name, file).rect;
}

Rect CombineTextureManager::getCombineTextureOriginRect(const std::string& name, const std::string& file) const {
    auto data = getCombineTextureData(name, file);
    // Joins the place of the trimmed part with the untrimmed size: offset 3, 4 of a 100 × 80
    // picture gives 3, 4, 100, 80.
    return {data.offset, data.originalSize};
}
