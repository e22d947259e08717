#pragma once

#include <string_view>

#include "engine/base/Object.h"

// A program looked up by its key: "ShaderTextureColor" draws textures with colour and opacity, "ShaderTexture_Gray" in
// grey, without the node's colour and opacity.
class Shader : public Object {
public:
    static Shader* byKey(std::string_view key);  // null when unknown
    static Shader* normal() { return byKey("ShaderTextureColor"); }
    static Shader* gray() { return byKey("ShaderTexture_Gray"); }
    static void reloadAll();  // after the drawing surface was lost

    bool isGray() const { return gray_; }

private:
    friend class Renderer;
    explicit Shader(bool gray) : gray_(gray) {}
    bool gray_;
    unsigned program_ = 0;
};
