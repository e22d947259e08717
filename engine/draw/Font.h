#pragma once

#include <compare>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/base/Geometry.h"

class Face;
class Texture;

struct FaceFile {
    std::string path;
    int index;      // several faces may share a file
    bool embolden;  // it has no bold form of its own
    auto operator<=>(const FaceFile&) const = default;
};

// An installed family, completed from other faces character by character. Lives as long as the program.
class Font {
public:
    // Measures are for size 1. Lines are as high in every family, so that a screen keeps its shape where another font
    // has to stand in.
    static constexpr float kLineHeight = 1.17f;
    static constexpr float kAscent = 0.93f;  // from the top of a line to its baseline

    struct Glyph {
        Face* face = nullptr;  // null: nothing to draw
        unsigned index = 0;
        float advance = 0;
    };

    static Font& byFamily(
        const std::string& family);  // "Arial", "微软雅黑", "Microsoft YaHei Bold"; unknown ones are replaced
    const Glyph& glyph(char32_t character);

private:
    explicit Font(const std::string& family);
    Face* faceWith(char32_t character) const;

    std::vector<FaceFile> candidates_;  // the best one first
    std::unordered_map<char32_t, Glyph> glyphs_;
};

// Glyphs are drawn once for each size and outline, into sheets that all labels share: neighbouring labels become one
// draw call.
struct GlyphPicture {
    Texture* sheet = nullptr;  // null: nothing to draw
    int left = 0, top = 0;     // pixels from the pen on the baseline, upwards
    int width = 0, height = 0;
    float u1 = 0, v1 = 0, u2 = 0, v2 = 0;
};

namespace glyph_sheets {

constexpr float kLargestSize = 256;  // in pixels; larger text is drawn from this and stretched

// Sizes in pixels. The answer holds as long as the edition.
GlyphPicture picture(const Font::Glyph& glyph, float size, float outline);
// Changes when the sheets were full and begun anew.
unsigned edition();

}  // namespace glyph_sheets
