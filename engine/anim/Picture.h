#pragma once

#include "engine/draw/Renderer.h"
#include "engine/draw/Texture.h"

// A picture ready to be laid onto a bone.
struct Picture {
    Ref<Texture> texture;
    Size size;  // of the whole picture, before its empty edges were cut off
    Rect cut;   // the part that is left, from the whole picture's bottom-left corner
    // What the corners of that part show: bottom left, bottom right, top left, top right.
    Point uv[4];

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

    Size whole = frame->texture->getContentSize();
    float left = frame->rect.left() / whole.width, right = frame->rect.right() / whole.width;
    float top = frame->rect.bottom() / whole.height, bottom = frame->rect.top() / whole.height;  // y runs down
    if (frame->rotated) {
        // A quarter turn clockwise: the picture's top is on the right.
        picture.uv[0] = {left, top};
        picture.uv[1] = {left, bottom};
        picture.uv[2] = {right, top};
        picture.uv[3] = {right, bottom};
    } else {
        picture.uv[0] = {left, bottom};
        picture.uv[1] = {right, bottom};
        picture.uv[2] = {left, top};
        picture.uv[3] = {right, top};
    }
    return picture;
}
