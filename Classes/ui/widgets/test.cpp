#include "Classes/ui/widgets/test.h"

#include <cmath>
#include <numbers>

#include "Classes/ui/items/newRewardLayer.h"
#include "engine/draw/Label.h"
#include "engine/draw/RenderTexture.h"

bool test::init() {
    addChild(ColorLayer::create(Color4(kWhite)), 0);
    newRewardLayer::showRewardItem({100001}, {2});
    return true;
}

Texture* test::createStrokeTexture(const std::string& text, float outlineWidth, Color3 outlineColor) {
    constexpr int kCopies = 72;
    auto* label = Label::create(text, "Arial", 50);
    Size size = label->getContentSize() + Size(outlineWidth, outlineWidth) * 2;
    auto* canvas = RenderTexture::create(static_cast<int>(size.width), static_cast<int>(size.height));
    if (!canvas) {
        writeLog("create render texture failed !!!!");
        return nullptr;
    }
    canvas->begin();
    label->setFontFillColor(outlineColor);
    for (int i = 0; i < kCopies; ++i) {
        float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(i) / kCopies;
        label->setPosition(size.middle() + Point(std::sin(angle), std::cos(angle)) * outlineWidth);
        canvas->visit(label);
    }
    label->setFontFillColor({243, 227, 195});
    label->setPosition(size.middle());
    canvas->visit(label);
    canvas->end();
    return canvas->getTexture();
}

void test::touchEventCallBack(Node* sender) {
    logLine("hahahahahaaaaaaaaaaaaaaaaaaaaaaa %d", sender ? sender->getTag() : 0);
}
