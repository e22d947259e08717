#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/base/Geometry.h"

class RenderTexture;
class Shader;
class Texture;

enum class Blend : uint8_t { Normal, Additive, Premultiplied, None };

struct Vertex {
    float x, y;
    float u, v;
    Color4 color;
};

// What a node hands down to its children while it is drawn.
struct DrawState {
    Transform transform;      // node space → world
    Color4 tint;              // colour and opacity of the cascading ancestors
    bool toScreen = true;     // false while a render target is filled: no culling, no draw order
};

// Collects triangles and sends one call for all neighbours that share program, blend and clip, and whose textures fit the
// units of one call. Nodes speak to it in their draw().
class Renderer {
public:
    static Renderer& get();  // needs a view

    void quad(Texture* texture, const Vertex corners[4], Blend blend, Shader* shader = nullptr);
    // Corners in the order of a strip: bottom left, bottom right, top left, top right.
    void triangles(Texture* texture, const Vertex* vertices, int vertexCount, const uint16_t* indices, int indexCount,
                   Blend blend, Shader* shader = nullptr);

    // Only pixels inside all pushed clips are drawn. Rectangles are in world space.
    void pushClip(const Rect& world);
    void popClip();
    // Draw the mask between beginMask and endMask, then the content, then popMask.
    void beginMask(bool inverted, float alphaThreshold);
    void endMask();
    void popMask();

    void beginFrame(Color4 clear = {0, 0, 0, 255});
    void endFrame();
    void flush();

    int getDrawCalls() const { return drawCalls_; }  // of the last frame

private:
    friend class RenderTexture;
    Renderer();
    ~Renderer();
    struct State;
    std::unique_ptr<State> state_;
    int drawCalls_ = 0;
};
