/*
 * Finds faces for characters, measures them and keeps their rendered pictures in shared textures.
 * A Font is an ordered list of candidate files from fontconfig; glyph() settles once per character
 * which Face serves it and how wide it is. glyph_sheets::picture() has that Face render the glyph
 * at a pixel size, packs the bitmap into a sheet and remembers where it went. Faces and fonts stay
 * until the program ends, so pointers to them remain valid, whereas a sheet picture holds only for
 * the current edition.
 */
#include "engine/draw/Font.h"

#include <fontconfig/fontconfig.h>
#include <ft2build.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <map>
#include <tuple>
#include <vector>

#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

#include "engine/base/Format.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Director.h"

static FT_Library library() {
    static FT_Library library = [] {
        FT_Library made = nullptr;
        if (FT_Init_FreeType(&made)) logWarning("no text can be drawn: the font library does not start");
        return made;
    }();
    return library;
}

// One installed face. Opened at first use and kept.
class Face {
public:
    static Face* open(const FaceFile& file) {
        static auto* known = new std::map<FaceFile, std::unique_ptr<Face>>;
        // A face that fails to open is kept as well, with face_ null, so that its file isn't tried
        // again for each character.
        auto& face = (*known)[file];
        if (!face) face.reset(new Face(file));
        return face->face_ ? face.get() : nullptr;
    }

    unsigned indexOf(char32_t character) const { return FT_Get_Char_Index(face_, character); }

    // Font units over the units of an em: 1139 of 2048 gives 0.556, to be multiplied by the text
    // size. A glyph that doesn't load counts as a full em.
    float advanceOf(unsigned index) const {
        if (FT_Load_Glyph(face_, index, FT_LOAD_NO_SCALE)) return 1;
        return static_cast<float>(face_->glyph->metrics.horiAdvance) / static_cast<float>(face_->units_per_EM);
    }

    // Calls `use` with the glyph's bitmap and its place; sizes in 1/64 pixel.
    template <class Use>
    void draw(unsigned index, int size, int outline, Use&& use) const {
        // At 72 dots per inch a point is a pixel, so 20 pixels come in as 1280.
        if (FT_Set_Char_Size(face_, size, size, 72, 72)) return;
        // Hinted in height only: strokes stay sharp and widths true.
        if (FT_Load_Glyph(face_, index, FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT)) return;
        // Thickens by a 24th of the size: 1 pixel for text of 24. The width from advanceOf()
        // doesn't grow with it.
        if (bold_ && face_->glyph->format == FT_GLYPH_FORMAT_OUTLINE)
            FT_Outline_Embolden(&face_->glyph->outline, size / 24);
        FT_Glyph glyph = nullptr;
        if (FT_Get_Glyph(face_->glyph, &glyph)) return;
        if (outline > 0) widen(glyph, outline);
        // On success the bitmap takes the glyph's place and the old glyph is freed; on failure the
        // glyph stays. Either way one is left for FT_Done_Glyph, so `use` must not keep the
        // bitmap.
        if (!FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, true)) {
            auto* drawn = reinterpret_cast<FT_BitmapGlyph>(glyph);
            use(drawn->bitmap, drawn->left, drawn->top);
        }
        FT_Done_Glyph(glyph);
    }

private:
    explicit Face(const FaceFile& file) : bold_(file.embolden) {
        if (!library() || FT_New_Face(library(), file.path.c_str(), file.index, &face_)) face_ = nullptr;
        // Faces made of pictures have no outlines to size.
        if (face_ && !FT_IS_SCALABLE(face_)) {
            FT_Done_Face(face_);
            face_ = nullptr;
        }
    }

    static void widen(FT_Glyph& glyph, int outline) {
        FT_Stroker stroker = nullptr;
        if (FT_Stroker_New(library(), &stroker)) return;
        FT_Stroker_Set(stroker, outline, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        // Takes the outer border alone, which covers the letter as well as its rim when filled.
        // The old glyph is freed and replaced.
        FT_Glyph_StrokeBorder(&glyph, stroker, false, true);
        FT_Stroker_Done(stroker);
    }

    FT_Face face_ = nullptr;
    bool bold_;
};

Font::Font(const std::string& family) {
    constexpr std::string_view kBold = " Bold";
    // "Microsoft YaHei Bold" asks for the family "Microsoft YaHei" in bold weight.
    bool bold = family.ends_with(kBold);
    std::string name = bold ? family.substr(0, family.size() - kBold.size()) : family;
    FcPattern* wanted = FcPatternCreate();
    FcPatternAddString(wanted, FC_FAMILY, reinterpret_cast<const FcChar8*>(name.c_str()));
    FcPatternAddInteger(wanted, FC_WEIGHT, bold ? FC_WEIGHT_BOLD : FC_WEIGHT_REGULAR);
    FcPatternAddString(wanted, FC_LANG, reinterpret_cast<const FcChar8*>("zh-cn"));  // what stands in has Chinese
    FcConfigSubstitute(nullptr, wanted, FcMatchPattern);
    FcDefaultSubstitute(wanted);
    FcResult result;
    // Sorted by closeness to the pattern, and trimmed: faces that add no characters to those
    // before them are left out.
    FcFontSet* sorted = FcFontSort(nullptr, wanted, true, nullptr, &result);
    for (int i = 0; sorted && i < sorted->nfont; ++i) {
        FcChar8* file = nullptr;
        int index = 0, weight = FC_WEIGHT_REGULAR;
        if (FcPatternGetString(sorted->fonts[i], FC_FILE, 0, &file) != FcResultMatch) continue;
        FcPatternGetInteger(sorted->fonts[i], FC_INDEX, 0, &index);
        FcPatternGetInteger(sorted->fonts[i], FC_WEIGHT, 0, &weight);
        // The path is copied, as the set is destroyed below. Thickening is asked for only where
        // bold was wanted and the face found is lighter than demibold.
        candidates_.push_back({reinterpret_cast<const char*>(file), index, bold && weight < FC_WEIGHT_DEMIBOLD});
    }
    if (sorted) FcFontSetDestroy(sorted);
    FcPatternDestroy(wanted);
    if (!faceWith(U'中')) logWarning("no installed font has Chinese characters");
}

// Opens faces only as far down the list as needed; the first one with the character ends the
// search.
Face* Font::faceWith(char32_t character) const {
    for (const FaceFile& file : candidates_)
        if (Face* face = Face::open(file); face && face->indexOf(character)) return face;
    return nullptr;
}

Font& Font::byFamily(const std::string& family) {
    static auto* fonts = [] {
        std::atexit(FcFini);  // its own memory looks lost to leak checkers
        // A phone's, which stand in no configuration.
        FcConfigAppFontAddDir(nullptr, reinterpret_cast<const FcChar8*>("/system/fonts"));
        return new std::map<std::string, std::unique_ptr<Font>>;
    }();
    auto& font = (*fonts)[family];
    if (!font) font.reset(new Font(family));
    return *font;
}

// The reference stays valid while more characters are added, since unordered_map doesn't move its
// elements.
const Font::Glyph& Font::glyph(char32_t character) {
    auto [place, isNew] = glyphs_.try_emplace(character);
    if (isNew) {
        Glyph& glyph = place->second;
        // Without a face for the character, the index stays 0 and the face that has a space
        // supplies its box. With no face at all the advance is 0.
        Face* face = faceWith(character);
        // Index 0 is the box that stands for a missing character.
        if (!face)
            glyph.face = faceWith(U' ');
        else
            glyph = {face, face->indexOf(character), 0};
        glyph.advance = glyph.face ? glyph.face->advanceOf(glyph.index) : 0;
    }
    return place->second;
}

namespace glyph_sheets {

static constexpr int kSheetSize = 1024;
static constexpr std::size_t kMaxSheets = 6;
static constexpr unsigned kFramesBetweenEditions = 300;

namespace {

// Filled in rows from the top, each as high as its first glyph.
struct Sheet {
    struct Row {
        int y, height, used;
    };

    Ref<Texture> texture;
    std::vector<Row> rows;

    // Picks the lowest row that fits, or opens one below. For a height of 20, rows up to 25 are
    // taken at once; one of 40 is used only when no new row fits under the last. x and y are set
    // only on success.
    bool place(int width, int height, int& x, int& y) {
        int bottom = rows.empty() ? 0 : rows.back().y + rows.back().height;
        Row* best = nullptr;
        for (Row& row : rows)
            if (row.height >= height && row.used + width <= kSheetSize && (!best || row.height < best->height))
                best = &row;
        // A row much too high is left to higher glyphs while there is room below.
        if ((!best || best->height > height * 5 / 4) && bottom + height <= kSheetSize) {
            rows.push_back({bottom, height, 0});
            best = &rows.back();
        }
        if (!best) return false;
        x = best->used;
        y = best->y;
        best->used += width;
        return true;
    }
};

struct Sheets {
    std::vector<Sheet> sheets;
    std::map<std::tuple<Face*, unsigned, int, int>, GlyphPicture> pictures;
    unsigned edition = 1;
    unsigned surface = Renderer::getSurface();
    unsigned begun = 0;  // frame

    // Screens come and go; what they no longer show would fill the memory.
    void startAnew() {
        for (Sheet& sheet : sheets) {  // this frame may still draw from them
            if (!sheet.texture) continue;
            sheet.texture->retain();
            sheet.texture->autorelease();
        }
        sheets.clear();
        pictures.clear();
        // Tells holders of a GlyphPicture that its sheet and coordinates are out of date.
        ++edition;
        begun = director().getFrameNumber();
    }

    void addSheet() {
        // Within 300 frames of the last restart the sheets may grow beyond six: a screen that
        // needs so many would otherwise drop pictures it still shows and render them again and
        // again.
        bool settled = director().getFrameNumber() - begun > kFramesBetweenEditions;
        if (sheets.size() >= kMaxSheets && settled) startAnew();
        Image empty{kSheetSize, kSheetSize, std::vector<uint8_t>(std::size_t{4} * kSheetSize * kSheetSize)};
        sheets.push_back({Texture::create(empty), {}});
    }

    GlyphPicture add(const FT_Bitmap& bitmap, int left, int top) {
        int width = static_cast<int>(bitmap.width), height = static_cast<int>(bitmap.rows);
        if (width == 0 || height == 0 || width >= kSheetSize || height >= kSheetSize) return {};
        // One empty pixel to the right and below keeps neighbours apart when a label is stretched.
        int x = 0, y = 0;
        // Only the last sheet is tried; gaps in earlier ones stay empty. A new sheet has room for
        // certain, as the check above keeps each side plus 1 within 1024.
        if (sheets.empty() || !sheets.back().place(width + 1, height + 1, x, y)) {
            addSheet();
            sheets.back().place(width + 1, height + 1, x, y);
        }
        // White everywhere, with the glyph's coverage as alpha, so the stored picture has no
        // colour of its own.
        Image image{width, height, std::vector<uint8_t>(std::size_t{4} * width * height, 255)};
        for (int row = 0; row < height; ++row)
            for (int column = 0; column < width; ++column)
                image.pixels[4 * (std::size_t{1} * row * width + column) + 3] =
                    bitmap.buffer[row * bitmap.pitch + column];
        Texture* texture = sheets.back().texture;
        if (!texture) return {};
        texture->write(image, x, y);
        // Texture coordinates run from 0 to 1: a glyph 30 wide at x = 512 gets u1 = 0.5 and u2 =
        // 0.529, without the empty pixel.
        constexpr float kUnit = 1.f / kSheetSize;
        return {texture,
                left,
                top,
                width,
                height,
                static_cast<float>(x) * kUnit,
                static_cast<float>(y) * kUnit,
                static_cast<float>(x + width) * kUnit,
                static_cast<float>(y + height) * kUnit};
    }
};

// Checks the surface at each access, so that pictures in lost textures aren't handed out; the
// restart also moves the edition on.
Sheets& sheets() {
    static auto* sheets = new Sheets;
    if (sheets->surface != Renderer::getSurface()) {  // the old one took its textures with it
        sheets->surface = Renderer::getSurface();
        sheets->startAnew();
    }
    return *sheets;
}

int sixtyFourths(float pixels) { return static_cast<int>(std::lround(pixels * 64)); }

}  // namespace

GlyphPicture picture(const Font::Glyph& glyph, float size, float outline) {
    if (!glyph.face) return {};
    Sheets& all = sheets();
    // Rounded to 64ths of a pixel, so that sizes with tiny float differences share an entry: 12
    // and 12.004 both give 768.
    auto key = std::make_tuple(glyph.face, glyph.index, sixtyFourths(size), sixtyFourths(outline));
    auto known = all.pictures.find(key);
    if (known != all.pictures.end()) return known->second;
    GlyphPicture picture;
    glyph.face->draw(glyph.index, sixtyFourths(size), sixtyFourths(outline),
                     [&](const FT_Bitmap& bitmap, int left, int top) { picture = all.add(bitmap, left, top); });
    // Looked up anew by key, as add() may have cleared the map meanwhile. Empty results are kept
    // too, so a space isn't rendered each time.
    return all.pictures[key] = picture;
}

unsigned edition() { return sheets().edition; }

}  // namespace glyph_sheets
