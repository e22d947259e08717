#include "engine/draw/Plate.h"

#include <algorithm>
#include <sstream>

#include "engine/draw/Label.h"
#include "engine/draw/RenderTexture.h"
#include "engine/io/Files.h"
#include "engine/io/Settings.h"

static Size sizeOfPlate(const std::string& name, const std::string& list) {
    std::istringstream lines(Files::get().getFileContent(list));
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        std::string part;
        Size size;
        if (words >> part >> size.width >> size.height && name.find(part) != std::string::npos) return size;
    }
    return {100, 100};
}

Texture* drawPlate(const std::string& name) {
    const std::string& list = Settings::get().text("pictures.plates");
    if (list.empty() || name.empty()) return nullptr;
    Size size = sizeOfPlate(name, list);
    auto* canvas = RenderTexture::create(static_cast<int>(size.width), static_cast<int>(size.height));
    if (!canvas) return nullptr;

    // Neighbours differ in colour, and a picture has the same one every time.
    auto tone = [hash = std::hash<std::string>()(name)](int shift) {
        return static_cast<uint8_t>(190 + (hash >> shift) % 50);
    };
    Color4 ground(tone(0), tone(8), tone(16)), ink(90, 90, 100);

    std::string text = name.substr(name.find_last_of('/') + 1);
    text = text.substr(0, text.find_last_of('.'));
    std::replace(text.begin(), text.end(), '_', '\n');
    auto* label = Label::create(text, "Arial", 22);
    label->setFontFillColor(ink.rgb());
    Size written = label->getContentSize();
    label->setScale(std::min({1.f, (size.width - 6) / written.width, (size.height - 6) / written.height}));
    label->setPosition(size.width / 2, size.height / 2);

    canvas->begin(ink);
    Renderer::get().fill({1, 1, size.width - 2, size.height - 2}, {}, ground);
    canvas->visit(label);
    canvas->end();
    return canvas->getTexture();
}
