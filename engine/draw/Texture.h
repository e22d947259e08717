#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Method.h"

// Pixels in memory, RGBA, top row first.
struct Image {
    int width = 0, height = 0;
    std::vector<uint8_t> pixels;

    explicit operator bool() const { return !pixels.empty(); }
    // PNG or JPEG, told apart by content. Sizes that cannot be right give an empty image.
    static Image decode(const uint8_t* data, std::size_t size);
    static Image load(const std::string& name);  // through the file utilities; from any thread
    bool savePng(const std::string& path) const;  // creates missing folders; false when it cannot be written
};

class Texture : public Object {
public:
    enum class Format { RGBA8888, RGBA4444 };

    static Texture* create(const Image& image) { return create(image.pixels.data(), image.pixels.size(),
        Format::RGBA8888, image.width, image.height); }
    // Null when the buffer is too small for the size.
    static Texture* create(const void* pixels, std::size_t bytes, Format format, int width, int height);
    ~Texture() override;

    Size getContentSize() const { return {static_cast<float>(width_), static_cast<float>(height_)}; }
    int getWidth() const { return width_; }
    int getHeight() const { return height_; }
    void setSmooth(bool smooth);  // on by default
    const std::string& getFile() const { return file_; }
    void setFile(std::string file) { file_ = std::move(file); }
    unsigned getHandle() const { return handle_; }

private:
    friend class RenderTexture;
    unsigned handle_ = 0;
    int width_ = 0, height_ = 0;
    std::string file_;
};

// Textures by the path of their picture.
class TextureCache {
public:
    static TextureCache& get();

    Texture* add(const std::string& name);  // loads at first use; null when missing or broken
    // Reads on a worker; the callback gets the texture, or null, on the main thread.
    void addAsync(const std::string& name, const Method<Texture*>& loaded);
    Texture* add(const Image& image, const std::string& key);
    Texture* get(const std::string& name) const;
    void remove(const std::string& name);
    void removeUnused();  // all that nobody else holds
    void removeAll();
    int count() const;

    // Called with path and texture for every image added.
    void setAddImgCallBack(const Method<std::string, Texture*>& callback);

    // Makes a picture for a name that is not there; nothing by default. Demo content draws labelled plates.
    using Substitute = Image (*)(const std::string& name);
    void setSubstitute(Substitute substitute);

private:
    TextureCache();
    ~TextureCache();
    struct State;
    std::unique_ptr<State> state_;
};

// A part of a texture under a name of its own, as picture sheets hold them.
class Frame : public Object {
public:
    Ref<Texture> texture;
    Rect rect;            // in pixels of the texture, origin top left; of the turned picture when rotated
    bool rotated = false; // stored a quarter turn clockwise
    Point offset;         // of the cut picture's middle from the whole one's
    Size size;            // of the whole picture
    std::string name;
};

class FrameCache {
public:
    static FrameCache& get();

    bool addSheet(const std::string& list);  // "x.plist"; its texture is named there. Repeating is harmless
    bool addSheet(const std::string& list, Texture* texture);
    void removeSheet(const std::string& list);
    void add(const std::string& name, Frame* frame);
    Frame* get(const std::string& name) const;  // null when unknown
    void removeAll();

private:
    FrameCache();
    ~FrameCache();
    struct State;
    std::unique_ptr<State> state_;
};

// What every picture name means: a file first, then a loaded frame; null when neither exists.
Frame* findPicture(const std::string& name);
