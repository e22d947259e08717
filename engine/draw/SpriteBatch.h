#pragma once

#include <string>

#include "engine/draw/Texture.h"
#include "engine/scene/Node.h"

// Groups sprites that share its texture; its shader goes before theirs. (The renderer joins neighbours by itself.)
class SpriteBatch : public Node {
public:
    static SpriteBatch* create(const std::string& picture, int capacity = 29);  // a missing picture: empty
    Texture* getTexture() const { return texture_; }
    void setTexture(Texture* texture) { texture_ = texture; }

    void visit(Renderer& renderer, const DrawState& parent) override;

private:
    Ref<Texture> texture_;
};
