#include "engine/draw/BitmapLabel.h"

#include <algorithm>
#include <map>
#include <sstream>
#include <unordered_map>

#include "engine/base/Format.h"
#include "engine/base/Utf8.h"
#include "engine/draw/Renderer.h"
#include "engine/io/Files.h"

class BitmapFont : public Object {
public:
    struct Glyph {
        Rect part;     // of the picture, from its bottom left
        Point offset;  // of the glyph's bottom-left corner from the pen at the bottom of the line
        float advance;
    };

    static BitmapFont* load(const std::string& name);

    Ref<Frame> picture;
    float lineHeight = 0;
    std::unordered_map<char32_t, Glyph> glyphs;

private:
    bool read(const std::string& name);
};

// The value of `key=value` in a line of the font file.
static std::string field(const std::string& line, const std::string& key) {
    std::size_t at = line.find(" " + key + "=");
    if (at == std::string::npos) return {};
    at += key.size() + 2;
    if (line[at] == '"') return line.substr(at + 1, line.find('"', at + 1) - at - 1);
    return line.substr(at, line.find_first_of(" \r", at) - at);
}

static float number(const std::string& line, const char* key) {
    return static_cast<float>(static_cast<int>(std::strtol(field(line, key).c_str(), nullptr, 10)));
}

bool BitmapFont::read(const std::string& name) {
    std::istringstream lines(Files::get().getFileContent(name));
    for (std::string line; std::getline(lines, line);) {
        if (line.starts_with("common ")) {
            lineHeight = number(line, "lineHeight");
        } else if (line.starts_with("page ") && !picture) {  // only the first page is used
            picture = findPicture(name.substr(0, name.rfind('/') + 1) + field(line, "file"));
        } else if (line.starts_with("char ") && picture && number(line, "page") == 0) {
            Size size(number(line, "width"), number(line, "height"));
            Point corner(number(line, "x"), picture->size.height - number(line, "y") - size.height);
            Point offset(number(line, "xoffset"), lineHeight - number(line, "yoffset") - size.height);
            glyphs[static_cast<char32_t>(std::max(0.f, number(line, "id")))] = {
                {corner, size}, offset, number(line, "xadvance")};
        }
    }
    if (glyphs.empty()) logLine("no bitmap font: %s", name);
    return !glyphs.empty();
}

// Labels share a font as long as one of them lives.
BitmapFont* BitmapFont::load(const std::string& name) {
    static auto* known = new std::map<std::string, Weak<BitmapFont>>;
    if (auto* font = (*known)[name].get()) return font;
    auto* font = make<BitmapFont>();
    if (!font->read(name)) return nullptr;
    (*known)[name] = font;
    return font;
}

BitmapLabel* BitmapLabel::create(const std::string& text, const std::string& name) {
    auto* font = BitmapFont::load(name);
    if (!font) return nullptr;
    auto* label = make<BitmapLabel>(font);
    label->setString(text);
    return label;
}

BitmapLabel::BitmapLabel(BitmapFont* font) : font_(font) { setAnchor(0.5f, 0.5f); }
BitmapLabel::~BitmapLabel() = default;

// Calls `use` with each glyph and its pen; answers the width.
template <class Use>
static float walk(const BitmapFont& font, const std::string& text, Use&& use) {
    float pen = 0;
    for (std::size_t at = 0; at < text.size();) {
        auto glyph = font.glyphs.find(utf8::read(text, at));
        if (glyph == font.glyphs.end()) continue;
        use(glyph->second, pen);
        pen += glyph->second.advance;
    }
    return pen;
}

void BitmapLabel::setString(const std::string& text) {
    text_ = text;
    setContentSize({walk(*font_, text, [](auto&, float) {}), font_->lineHeight});
}

void BitmapLabel::draw(Renderer& renderer, const DrawState& state) {
    Color4 color = tintOver(state.tint);
    walk(*font_, text_, [&](const BitmapFont::Glyph& glyph, float pen) {
        Rect area(glyph.offset + Point(pen, 0), glyph.part.size);
        renderer.picturePart(*font_->picture, glyph.part, area, state.transform, color, Blend::Normal);
    });
}
