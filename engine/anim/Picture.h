#pragma once

#include <algorithm>

#include "engine/draw/Renderer.h"
#include "engine/draw/Texture.h"

// A picture ready to be laid onto a bone.
struct Picture {
    Ref<Texture> texture;
    Size size;  // of the whole picture, before its empty edges were cut off
    Rect cut;   // the part that is left, from the whole picture's bottom-left corner
    // What the corners of that part show: bottom left, bottom right, top left, top right.
    Point uv[4];

    // How the part lies on its sheet.
    enum class Turn { None, Clockwise, Counterclockwise };
    void showPlace(const Rect& place, Size sheet, Turn turn) {  // in the sheet's pixels, y runs down
        Point topLeft(place.left() / sheet.width, place.bottom() / sheet.height);
        Point bottomRight(place.right() / sheet.width, place.top() / sheet.height);
        Point bottomLeft(topLeft.x, bottomRight.y), topRight(bottomRight.x, topLeft.y);
        Point corners[3][4] = {{bottomLeft, bottomRight, topLeft, topRight},
                               {topLeft, bottomLeft, topRight, bottomRight},
                               {bottomRight, topRight, bottomLeft, topLeft}};
        std::ranges::copy(corners[static_cast<int>(turn)], uv);
    }

    // For a point of the whole picture, 0…1 from the top left.
    Point textureAt(float u, float v) const {
        float x = cut.size.width > 0 ? (u * size.width - cut.left()) / cut.size.width : 0;
        float y = cut.size.height > 0 ? ((1 - v) * size.height - cut.bottom()) / cut.size.height : 0;
        return uv[0] + (uv[1] - uv[0]) * x + (uv[2] - uv[0]) * y;
    }
};

inline Picture pictureOf(const Frame* frame) {
    Picture picture;
    if (!frame || !frame->texture) return picture;
    picture.texture = frame->texture;
    Size part = frame->rect.size;
    if (frame->rotated) std::swap(part.width, part.height);
    picture.size = frame->size == Size() ? part : frame->size;
    picture.cut = Rect(picture.size.middle() - part.middle() + frame->offset, part);

    picture.showPlace(frame->rect, frame->texture->getContentSize(),
                      frame->rotated ? Picture::Turn::Clockwise : Picture::Turn::None);
    return picture;
}
