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
    // PNG or JPEG, told apart by content; empty when broken or unreasonably large.
    static Image decode(const uint8_t* data, std::size_t size);
    // Through the file utilities, from any thread. "x.pvr.ccz" stands for "x.png" when it is missing.
    static Image load(const std::string& name);
    bool savePng(const std::string& path) const;  // creates missing folders; false when it cannot be written
};

// A picture on the graphics card. Its colours are held multiplied by their opacity; pixels given here are plain.
class Texture : public Object {
public:
    enum class Format { RGBA8888, RGBA4444 };

    static Texture* create(const Image& image);
    // Null when the buffer is too small for the size, or the size too large for the device.
    static Texture* create(const void* data, std::size_t bytes, Format format, int width, int height);
    Texture(int width, int height) : width_(width), height_(height) {}
    ~Texture() override;

    Size getContentSize() const { return {static_cast<float>(width_), static_cast<float>(height_)}; }
    int getWidth() const { return width_; }
    int getHeight() const { return height_; }
    void setSmooth(bool smooth);  // on by default
    const std::string& getFile() const { return file_; }
    void setFile(std::string file) { file_ = std::move(file); }
    unsigned getHandle() const;  // the renderer's; 0 once the drawing surface is lost
    // Replaces a part, which must lie inside; x and y from the top left.
    void write(const Image& part, int x, int y);
    bool upload(const uint8_t* multiplied);  // null: room for something to be drawn

private:
    int width_, height_;
    unsigned handle_ = 0;
    unsigned surface_ = 0;
    std::string file_;
};

// Textures by the path of their picture.
class TextureCache {
public:
    static TextureCache& get();

    // Loads at first use. Null when missing or broken, unless the settings ask for plates (see Plate.h).
    Texture* add(const std::string& name);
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

private:
    TextureCache();
    ~TextureCache();
    Texture* addLoaded(const std::string& name, const Image& image);
    Texture* keep(const std::string& name, Texture* texture);
    void arrived(const std::string& name, const Image& image);
    struct State;
    std::unique_ptr<State> state_;
};

// A part of a texture under a name of its own, as picture sheets hold them.
class Frame : public Object {
public:
    static Frame* create(Texture* texture, const Rect& rect);
    static Frame* create(Texture* texture);  // all of it

    Ref<Texture> texture;
    Rect rect;             // where it lies in the texture: pixels, origin top left
    bool rotated = false;  // lies there turned by a quarter, clockwise
    Point offset;          // from the whole picture's middle to that of the stored part, y up
    Size size;             // of the whole picture
    std::string name;
};

class FrameCache {
public:
    static FrameCache& get();

    bool addSheet(const std::string& list);  // "x.plist"; its texture is named there. Repeating is harmless
    bool addSheet(const std::string& list, Texture* texture);
    void removeSheet(const std::string& list);
    void add(const std::string& name, Frame* frame);  // names are global: the first one stays
    Frame* get(const std::string& name) const;        // null when unknown
    void removeAll();

private:
    void add(const std::string& name, Frame* frame, const std::string& sheet);
    FrameCache();
    ~FrameCache();
    struct State;
    std::unique_ptr<State> state_;
};

// What every picture name means: a file first, then a loaded frame; null when neither exists.
Frame* findPicture(const std::string& name);
