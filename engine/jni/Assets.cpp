#include "engine/jni/Jni.h"
#include "engine/jni/Native.h"

#ifdef __ANDROID__

#include <android/asset_manager_jni.h>

namespace jni {
namespace {

AAssetManager* manager = nullptr;

class PackedAsset : public Asset {
public:
    explicit PackedAsset(AAsset* asset) : asset_(asset) {}
    ~PackedAsset() override { AAsset_close(asset_); }
    int64_t size() const override { return AAsset_getLength64(asset_); }
    int64_t read(void* buffer, int64_t count) override {
        return AAsset_read(asset_, buffer, static_cast<size_t>(count));
    }
    bool seek(int64_t position) override { return AAsset_seek64(asset_, position, SEEK_SET) >= 0; }

private:
    AAsset* asset_;
};

}  // namespace

// The reference keeps Java's half, without which ours would end.
void setAssets(JNIEnv* env, jobject assets) {
    manager = assets ? AAssetManager_fromJava(env, env->NewGlobalRef(assets)) : nullptr;
}

bool hasAssets() { return manager; }

std::unique_ptr<Asset> openAsset(const std::string& name) {
    AAsset* asset = manager ? AAssetManager_open(manager, name.c_str(), AASSET_MODE_STREAMING) : nullptr;
    return asset ? std::make_unique<PackedAsset>(asset) : nullptr;
}

}  // namespace jni

#else

#include <sys/stat.h>

#include <cstdio>

#include "engine/io/Files.h"

namespace jni {
namespace {

class FolderAsset : public Asset {
public:
    FolderAsset(std::FILE* file, int64_t size) : file_(file), size_(size) {}
    ~FolderAsset() override { std::fclose(file_); }
    int64_t size() const override { return size_; }
    int64_t read(void* buffer, int64_t count) override {
        return static_cast<int64_t>(std::fread(buffer, 1, static_cast<std::size_t>(count), file_));
    }
    bool seek(int64_t position) override { return fseeko(file_, position, SEEK_SET) == 0; }

private:
    std::FILE* file_;
    int64_t size_;
};

}  // namespace

void setAssets(JNIEnv* env, jobject assets) {
    if (assets && env->IsInstanceOf(assets, env->FindClass("java/lang/String")))
        Files::get().setAssetFolder(fromJava(env, static_cast<jstring>(assets)));
}

bool hasAssets() { return !Files::get().getAssetFolder().empty(); }

std::unique_ptr<Asset> openAsset(const std::string& name) {
    if (!hasAssets()) return nullptr;
    std::FILE* file = std::fopen((Files::get().getAssetFolder() + name).c_str(), "rb");
    if (!file) return nullptr;
    std::setvbuf(file, nullptr, _IONBF, 0);
    struct stat status;
    if (::fstat(fileno(file), &status) == 0 && S_ISREG(status.st_mode))
        return std::make_unique<FolderAsset>(file, status.st_size);
    std::fclose(file);
    return nullptr;
}

}  // namespace jni

#endif
