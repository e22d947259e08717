#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <variant>
#include <vector>

// The one door to Java. Without a virtual machine every class counts as missing: calls do nothing, texts are "".
//
//   jni::callStaticVoid("com/vondrel/sprigalla/Sprigalla", "playVideo", path);
//   auto device = jni::Object::getInstance("com/velthars/utils/DeviceUtil");
//   if (device) id = device.call<std::string>("getUDID");
namespace jni {

void setVirtualMachine(void* javaVm);
bool hasMethod(const std::string& className, const std::string& method, const std::string& signature);  // static ones

struct Reference;  // a Java object, kept from Java's collector

// What can be passed and returned. The method's signature follows from the C++ types.
using Value = std::variant<std::monostate, bool, int, std::string, std::shared_ptr<Reference>>;

// `result` only tells the type.
Value callStatic(const std::string& className, const std::string& method, std::vector<Value> arguments, Value result);
// Nothing when the method is missing or throws.
std::optional<Value> call(Reference& object, const std::string& method, std::vector<Value> arguments, Value result);

template <class... Args>
void callStaticVoid(const std::string& className, const std::string& method, const Args&... args) {
    callStatic(className, method, {Value(args)...}, {});
}
template <class... Args>
std::string callStaticString(const std::string& className, const std::string& method, const Args&... args) {
    return std::get<std::string>(callStatic(className, method, {Value(args)...}, std::string()));
}

class Object {
public:
    Object() = default;
    static Object create(const std::string& className);       // by the constructor without arguments
    static Object getInstance(const std::string& className);  // what its static method of that name answers

    explicit operator bool() const { return reference_ != nullptr; }

    template <class R = void, class... Args>
    R call(const std::string& method, const Args&... args) const {
        if constexpr (std::is_void_v<R>) {
            tryCall(method, args...);
        } else {
            return reference_ ? std::get<R>(jni::call(*reference_, method, {Value(args)...}, R()).value_or(R())) : R();
        }
    }
    // For a method without a result: whether it ran to its end.
    template <class... Args>
    bool tryCall(const std::string& method, const Args&... args) const {
        return reference_ && jni::call(*reference_, method, {Value(args)...}, {});
    }

private:
    explicit Object(std::shared_ptr<Reference> reference) : reference_(std::move(reference)) {}
    std::shared_ptr<Reference> reference_;
};

// An asset inside the app package, read as a stream; null when there is none. On a desktop the folder that the file
// utilities name stands for the package.
class Asset {
public:
    virtual ~Asset() = default;
    virtual int64_t size() const = 0;
    virtual int64_t read(void* buffer, int64_t count) = 0;
    virtual bool seek(int64_t position) = 0;
};
bool hasAssets();
std::unique_ptr<Asset> openAsset(const std::string& name);

}  // namespace jni
