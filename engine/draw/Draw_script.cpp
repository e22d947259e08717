/*
 * Makes the drawing classes available to scripts. Each type is registered with its base, then its
 * functions, methods and properties are chained on. Members go in directly where their signature
 * suits a script; lambdas stand where the number of arguments has to be settled, or where loose
 * numbers and strings are packed into C++ arguments.
 */
#include "engine/draw/ClippingNode.h"
#include "engine/draw/DigitLabel.h"
#include "engine/draw/DrawNode.h"
#include "engine/draw/Label.h"
#include "engine/draw/NineSlice.h"
#include "engine/draw/RichText.h"
#include "engine/draw/Sprite.h"
#include "engine/script/Binder.h"

BIND(engine) {
    // Nothing here creates one; of its own methods, scripts get only the size.
    module.type<Texture>("Texture", base<Object>).method<&Texture::getContentSize>("getContentSize");
    // Two functions share the name create. Each lambda settles the number of arguments, which a
    // plain pointer to a function can't do when it is overloaded or has defaults.
    module.type<Sprite>("Sprite", base<TintedNode>)
        .function<[] { return Sprite::create(); }>("create")
        .function<[](const std::string& picture) { return Sprite::create(picture); }>("create")
        .function<&Sprite::createWithTextureFile>("createWithTextureFile")
        .method<&Sprite::setPicture>("setPicture")
        .method<&Sprite::getTexture>("getTexture")
        .method<&Sprite::setFlippedX>("setFlippedX")
        .method<&Sprite::setFlippedY>("setFlippedY");
    module.type<SpriteBatch>("SpriteBatch", base<Node>).function<&SpriteBatch::create>("create", defaults<29>);
    module.type<NineSlice>("NineSlice", base<TintedNode>)
        .function<[] { return NineSlice::create(); }>("create")
        .function<[](const std::string& picture) { return NineSlice::create(picture); }>("create")
        .method<&NineSlice::setPicture>("setPicture")
        .method<[](NineSlice& node, float left, float right, float top, float bottom) {
            // The braces fill the insets by position, so the order left, right, top, bottom
            // matters.
            node.setInsets({left, right, top, bottom});
        }>("setInsets")
        .method<&NineSlice::setPreferredSize>("setPreferredSize");

    module.type<Label>("Label", base<TintedNode>)
        .function<[](const std::string& text, const std::string& font, float size) {
            // Scripts give exactly these three arguments; whatever else a label needs is set
            // through the methods below.
            return Label::create(text, font, size);
        }>("create")
        .property<&Label::getString, &Label::setString>("String")
        .property<&Label::getFontSize, &Label::setFontSize>("FontSize")
        .method<&Label::setFontFillColor>("setFontFillColor", defaults<true>)
        .method<&Label::setDimensions>("setDimensions")
        .method<&Label::setAlignment>("setAlignment", defaults<VerticalAlign::Top>)
        .method<&Label::enableOutline>("enableOutline", defaults<true>)
        .method<&Label::newEnableStroke>("newEnableStroke")
        .method<&Label::newEnableStrokeWithColor>("newEnableStrokeWithColor");
    module.type<DigitLabel>("DigitLabel", base<TintedNode>)
        .function<[](const std::string& text, const std::string& picture, int width, int height,
                     const std::string& first) {
            // Scripts hand over the first character as a string, of which one byte counts: "A"
            // starts the cells at 'A', an empty string at '0'. Picture and cells are then fixed
            // for scripts, as setFont isn't bound.
            return DigitLabel::create(text, picture, width, height, first.empty() ? '0' : first[0]);
        }>("create")
        .property<&DigitLabel::getString, &DigitLabel::setString>("String");
    module.type<RichText>("RichText", base<Node>)
        .function<&RichText::create>("create")
        .method<[](RichText& text, Node* node) { text.addElement(node); }>("addElement")
        .method<&RichText::addNewLine>("addNewLine")
        .method<&RichText::removeAllElements>("removeAllElements")
        .method<&RichText::setNeedXCenter>("setNeedXCenter")
        .method<&RichText::setNeedYCenter>("setNeedYCenter");

    // Polygons with a border come in through drawPointArray; drawPolygon itself isn't bound. Of
    // the two drawRect versions, the one without a colour fills with a default Color4. LineWidth
    // is stored and read back without changing what is drawn.
    module.type<DrawNode>("DrawNode", base<Node>)
        .function<&DrawNode::create>("create")
        .method<&DrawNode::drawPointArray>("drawPointArray")
        .method<[](DrawNode& node, float x, float y, float width, float height, Color4 fill) {
            node.drawRect({x, y, width, height}, fill);
        }>("drawRect")
        .method<[](DrawNode& node, float x, float y, float width, float height) {
            node.drawRect({x, y, width, height}, Color4());
        }>("drawRect")
        .method<&DrawNode::clear>("clear")
        .property<&DrawNode::getLineWidth, &DrawNode::setLineWidth>("LineWidth");
    // The stencil can be given at creation or later through the property; create without an
    // argument passes null.
    module.type<ClippingNode>("ClippingNode", base<Node>)
        .function<&ClippingNode::create>("create", defaults<nullptr>)
        .property<&ClippingNode::getStencil, &ClippingNode::setStencil>("Stencil")
        .method<&ClippingNode::setInverted>("setInverted")
        .method<&ClippingNode::setAlphaThreshold>("setAlphaThreshold");
}
