#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

// The one door to Java. Without a virtual machine every method counts as missing: calls do nothing, texts are "".
namespace jni {

void setVirtualMachine(void* javaVm);
bool hasMethod(const std::string& className, const std::string& method, const std::string& signature);
void callStaticVoid(const std::string& className, const std::string& method);
void callStaticVoid(const std::string& className, const std::string& method, const std::string& text);
std::string callStaticString(const std::string& className, const std::string& method);

// An asset inside the app package, read as a stream; null when there is none.
class Asset {
public:
    virtual ~Asset() = default;
    virtual int64_t size() const = 0;
    virtual int64_t read(void* buffer, int64_t count) = 0;
    virtual bool seek(int64_t position) = 0;
};
void setAssetManager(void* assetManager);
std::unique_ptr<Asset> openAsset(const std::string& name);

}  // namespace jni
