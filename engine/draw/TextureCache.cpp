#include <atomic>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <unordered_map>

#include "engine/base/Format.h"
#include "engine/base/Platform.h"
#include "engine/draw/PictureWorker.h"
#include "engine/draw/Plate.h"
#include "engine/draw/Texture.h"
#include "engine/draw/TextureFile.h"
#include "engine/io/Files.h"

static std::atomic<int> unread = 0;

void waitForPictureWorker() {
    while (int count = unread) unread.wait(count);
}

struct TextureCache::State {
    std::unordered_map<std::string, Ref<Texture>> textures;
    std::unordered_map<std::string, std::vector<Method<Texture*>>> expected;  // by those who wait for them
    Method<std::string, Texture*> added;

    // The worker reads names and sends pictures; callbacks and textures stay on the main thread.
    std::mutex mutex;
    std::condition_variable wake;
    std::deque<std::string> wanted;
    bool ends = false;
    std::thread worker;

    void work() {
        std::unique_lock lock(mutex);
        while (true) {
            wake.wait(lock, [&] { return ends || !wanted.empty(); });
            if (ends) return;
            std::string name = std::move(wanted.front());
            wanted.pop_front();
            lock.unlock();
            auto image = std::make_shared<Image>(Image::load(name));
            runOnMainThread([name, image] { TextureCache::get().arrived(name, *image); });
            if (--unread == 0) unread.notify_all();
            lock.lock();
        }
    }
};

TextureCache::TextureCache() : state_(std::make_unique<State>()) {
    Files::get();  // must outlive the worker
}

TextureCache::~TextureCache() {
    if (!state_->worker.joinable()) return;
    {
        std::lock_guard lock(state_->mutex);
        state_->ends = true;
    }
    state_->wake.notify_one();
    state_->worker.join();
}

TextureCache& TextureCache::get() {
    static TextureCache cache;
    return cache;
}

Texture* TextureCache::get(const std::string& name) const {
    auto place = state_->textures.find(Files::get().fullPath(name));
    return place == state_->textures.end() ? nullptr : place->second.get();
}

Texture* TextureCache::add(const std::string& name) {
    if (Texture* texture = get(name)) return texture;
    if (Texture* texture = loadTexture(name)) return keep(name, texture);
    return addLoaded(name, Image());
}

Texture* TextureCache::addLoaded(const std::string& name, const Image& image) {
    Texture* texture = image ? Texture::create(image) : drawPlate(name);
    if (!texture) logLine("no picture: %s", name);
    return keep(name, texture);
}

Texture* TextureCache::add(const Image& image, const std::string& key) { return keep(key, Texture::create(image)); }

Texture* TextureCache::keep(const std::string& name, Texture* texture) {
    if (!texture) return nullptr;
    std::string path = Files::get().fullPath(name);
    texture->setFile(path);
    state_->textures[path] = texture;
    state_->added(path, texture);
    return texture;
}

void TextureCache::addAsync(const std::string& name, const Method<Texture*>& loaded) {
    if (Texture* texture = get(name)) {
        loaded(texture);
        return;
    }
    auto& waiting = state_->expected[name];
    waiting.push_back(loaded);
    if (waiting.size() > 1) return;
    if (!state_->worker.joinable()) state_->worker = std::thread([this] { state_->work(); });
    {
        std::lock_guard lock(state_->mutex);
        ++unread;
        state_->wanted.push_back(name);
    }
    state_->wake.notify_one();
}

void TextureCache::arrived(const std::string& name, const Image& image) {
    auto place = state_->expected.find(name);
    if (place == state_->expected.end()) return;
    auto waiting = std::move(place->second);
    state_->expected.erase(place);
    Ref<Texture> texture = get(name);
    if (!texture) texture = addLoaded(name, image);
    for (auto& loaded : waiting) loaded(texture);
}

void TextureCache::remove(const std::string& name) { state_->textures.erase(Files::get().fullPath(name)); }

void TextureCache::removeUnused() {
    std::erase_if(state_->textures, [](const auto& entry) { return entry.second->getRetainCount() == 1; });
}

void TextureCache::removeAll() { state_->textures.clear(); }
int TextureCache::count() const { return static_cast<int>(state_->textures.size()); }

void TextureCache::setAddImgCallBack(const Method<std::string, Texture*>& callback) { state_->added = callback; }
