/*
 * Draws a line of text from equal cells of one picture. Creating a label, setting its text and
 * setting its font all end in textChanged(), which recomputes the content size. draw() then walks
 * the bytes of the text and hands the renderer one part of the picture for each byte that has a
 * cell.
 */
#include "engine/draw/DigitLabel.h"

#include <algorithm>

#include "engine/draw/Renderer.h"

DigitLabel* DigitLabel::create(const std::string& text, const std::string& picture, int cellWidth, int cellHeight,
                               char first) {
    auto* label = make<DigitLabel>();
    label->text_ = text;
    label->setFont(picture, cellWidth, cellHeight, first);
    return label;
}

void DigitLabel::setString(const std::string& text) {
    text_ = text;
    textChanged();
}

void DigitLabel::setFont(const std::string& picture, int cellWidth, int cellHeight, char first) {
    picture_ = picture.empty() ? nullptr : findPicture(picture);
    cellWidth_ = std::max(cellWidth, 0);
    cellHeight_ = std::max(cellHeight, 0);
    first_ = first;
    textChanged();
}

void DigitLabel::textChanged() {
    setContentSize(
        {static_cast<float>(cellWidth_) * static_cast<float>(text_.size()), static_cast<float>(cellHeight_)});
}

void DigitLabel::draw(Renderer& renderer, const DrawState& state) {
    if (!picture_ || cellWidth_ == 0 || cellHeight_ == 0) return;
    int columns = static_cast<int>(picture_->size.width) / cellWidth_;
    int rows = static_cast<int>(picture_->size.height) / cellHeight_;
    Color4 color = tintOver(state.tint);
    Size cell(static_cast<float>(cellWidth_), static_cast<float>(cellHeight_));
    Point place;
    for (char character : text_) {
        int index = character - first_;
        if (index >= 0 && index < columns * rows) {
            // Cells count from the top row, but y is measured from the bottom. With '0' first, 5
            // columns and a picture 60 high in cells of 30, '7' is in column 2, row 1: y = 60 - 2
            // * 30 = 0.
            Point corner(static_cast<float>(index % columns) * cell.width,
                         picture_->size.height - static_cast<float>(index / columns + 1) * cell.height);
            renderer.picturePart(*picture_, {corner, cell}, {place, cell}, state.transform, color, Blend::Normal);
        }
        // A character without a cell still takes its width, as the content size counts it.
        place.x += cell.width;
    }
}
