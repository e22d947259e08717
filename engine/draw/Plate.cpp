#include "engine/draw/Plate.h"

#include <algorithm>
#include <sstream>

#include "engine/draw/Label.h"
#include "engine/draw/RenderTexture.h"
#include "engine/io/Files.h"
#include "engine/io/Settings.h"

namespace {

struct Plate {
    Size size{100, 100};
    std::string cells;  // one character in each of as many equal cells, in place of the name
};

Plate findPlate(const std::string& name, const std::string& list) {
    std::istringstream lines(Files::get().getFileContent(list));
    Plate best;
    std::size_t longest = 0;
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        std::string part;
        Plate plate;
        if (!(words >> part >> plate.size.width >> plate.size.height) || name.find(part) == std::string::npos) continue;
        words >> plate.cells;
        if (part.size() <= longest) continue;
        longest = part.size();
        best = plate;
    }
    return best;
}

constexpr Color4 kInk{90, 90, 100};
constexpr float kUnreadable = 32;

void write(RenderTexture* canvas, const std::string& text, const Rect& area) {
    auto* label = Label::create(text, "Arial", 22);
    label->setFontFillColor(kInk.rgb());
    Size size = label->getContentSize();
    label->setScale(std::min({1.f, area.size.width / size.width, area.size.height / size.height}));
    label->setPosition(area.middle());
    canvas->visit(label);
}

}  // namespace

Texture* drawPlate(const std::string& name) {
    const std::string& list = Settings::get().text("pictures.plates");
    if (list.empty() || name.empty()) return nullptr;
    auto [size, cells] = findPlate(name, list);
    auto* canvas = RenderTexture::create(static_cast<int>(size.width), static_cast<int>(size.height));
    if (!canvas) return nullptr;

    // Neighbours differ in colour, and a picture has the same one every time.
    auto tone = [hash = std::hash<std::string>()(name)](int shift) {
        return static_cast<uint8_t>(190 + (hash >> shift) % 50);
    };
    Color4 ground(tone(0), tone(8), tone(16));
    canvas->begin(ground);
    if (cells.empty()) {
        Renderer::get().fill({Point(), size}, {}, kInk);
        Renderer::get().fill({1, 1, size.width - 2, size.height - 2}, {}, ground);
        std::string text = name.substr(name.find_last_of('/') + 1);
        text = text.substr(0, text.find_last_of('.'));
        std::replace(text.begin(), text.end(), '_', '\n');
        // Large ones are backgrounds: other things stand in their middle. On the smallest no name could be read.
        bool isGround = size.width >= 300 && size.height >= 200;
        if (size.height > kUnreadable)
            write(canvas, text,
                  isGround ? Rect(4, size.height - 34, 90, 30) : Rect(3, 3, size.width - 6, size.height - 6));
    }
    float width = size.width / static_cast<float>(cells.size());
    for (std::size_t i = 0; i < cells.size(); ++i)
        write(canvas, cells.substr(i, 1), {width * static_cast<float>(i), 0, width, size.height});
    canvas->end();
    return canvas->getTexture();
}
