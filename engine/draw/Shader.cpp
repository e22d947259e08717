#include "engine/draw/Shader.h"

Shader* Shader::byKey(std::string_view key) {
    static Shader normal(false), gray(true);
    if (key == "ShaderTextureColor") return &normal;
    if (key == "ShaderTexture_Gray") return &gray;
    return nullptr;
}
