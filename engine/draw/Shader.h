#pragma once

#include <string_view>

#include "engine/base/Object.h"

// How pictures are coloured, looked up by key: "ShaderTextureColor" draws them with the node's colour and opacity,
// "ShaderTexture_Gray" in grey, without them. Both are ways of the renderer's one program, so changing between them
// costs no draw call.
class Shader : public Object {
public:
    static Shader* byKey(std::string_view key);  // null when unknown
    static Shader* normal() { return byKey("ShaderTextureColor"); }
    static Shader* gray() { return byKey("ShaderTexture_Gray"); }

    bool isGray() const { return gray_; }

private:
    explicit Shader(bool gray) : gray_(gray) {}
    bool gray_;
};
