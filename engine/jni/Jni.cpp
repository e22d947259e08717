#include "engine/jni/Jni.h"

#include <optional>

#include "engine/base/Format.h"
#include "engine/base/Utf16.h"
#include "engine/jni/Native.h"

namespace jni {
namespace {

JavaVM* machine = nullptr;

JNIEnv* noEnvironment(const char* line) {
    logTagged("velthars.log", line);
    return nullptr;
}

// The calling thread's door to the machine. Threads that Java doesn't know are let in until they end. Null without a
// machine.
JNIEnv* environment() {
    if (!machine) return nullptr;
    void* env = nullptr;
    jint known = machine->GetEnv(&env, JNI_VERSION_1_6);
    if (known == JNI_OK) return static_cast<JNIEnv*>(env);
    if (known != JNI_EDETACHED) return noEnvironment("Failed to get the environment using GetEnv()");
    struct Visit {
        ~Visit() { machine->DetachCurrentThread(); }
    };
#ifdef __ANDROID__
    JNIEnv* entered = nullptr;
    jint attached = machine->AttachCurrentThread(&entered, nullptr);
    env = entered;
#else
    jint attached = machine->AttachCurrentThread(&env, nullptr);
#endif
    if (attached != JNI_OK) return noEnvironment("Failed to get the environment using AttachCurrentThread()");
    static thread_local Visit visit;
    return static_cast<JNIEnv*>(env);
}

// Java's local references made in a scope end with it.
class Frame {
public:
    explicit Frame(JNIEnv* env) : env_(env) { env_->PushLocalFrame(16); }
    ~Frame() { env_->PopLocalFrame(nullptr); }
    Frame(const Frame&) = delete;
    Frame& operator=(const Frame&) = delete;

private:
    JNIEnv* env_;
};

bool failed(JNIEnv* env) {
    if (!env->ExceptionCheck()) return false;
    env->ExceptionClear();
    return true;
}

jclass findClass(JNIEnv* env, const std::string& name) {
    jclass found = env->FindClass(name.c_str());
    return failed(env) ? nullptr : found;
}

const char* typeOf(const Value& value) {
    constexpr const char* types[] = {"V", "Z", "I", "Ljava/lang/String;", "Ljava/lang/Object;"};
    return types[value.index()];
}

std::string signatureOf(const std::vector<Value>& arguments, const Value& result) {
    std::string signature = "(";
    for (const auto& argument : arguments) signature += typeOf(argument);
    return signature + ")" + typeOf(result);
}

}  // namespace

jstring toJava(JNIEnv* env, const std::string& text) {
    std::u16string units = toUtf16(text);
    return env->NewString(reinterpret_cast<const jchar*>(units.data()), static_cast<jsize>(units.size()));
}

std::string fromJava(JNIEnv* env, jstring text) {
    if (!text) return "";
    std::u16string units(static_cast<std::size_t>(env->GetStringLength(text)), 0);
    env->GetStringRegion(text, 0, static_cast<jsize>(units.size()), reinterpret_cast<jchar*>(units.data()));
    return toUtf8(units);
}

struct Reference {
    Reference(JNIEnv* env, jobject object) : object(env->NewGlobalRef(object)) {}
    ~Reference() {
        if (auto* env = environment()) env->DeleteGlobalRef(object);
    }
    Reference(const Reference&) = delete;
    Reference& operator=(const Reference&) = delete;
    const jobject object;
};

namespace {

std::vector<jvalue> toArguments(JNIEnv* env, const std::vector<Value>& arguments) {
    std::vector<jvalue> values(arguments.size() + 1);
    for (std::size_t i = 0; i < arguments.size(); ++i) {
        if (auto* truth = std::get_if<bool>(&arguments[i])) values[i].z = *truth;
        if (auto* number = std::get_if<int>(&arguments[i])) values[i].i = *number;
        if (auto* text = std::get_if<std::string>(&arguments[i])) values[i].l = toJava(env, *text);
        if (auto* object = std::get_if<std::shared_ptr<Reference>>(&arguments[i]))
            values[i].l = *object ? (*object)->object : nullptr;
    }
    return values;
}

// Calls a static method, or with `object` one of its class. Nothing when it is missing or throws.
std::optional<Value> invoke(JNIEnv* env, jclass owner, jobject object, const std::string& method,
                            const std::vector<Value>& arguments, Value result) {
    std::string signature = signatureOf(arguments, result);
    jmethodID id = object ? env->GetMethodID(owner, method.c_str(), signature.c_str())
                          : env->GetStaticMethodID(owner, method.c_str(), signature.c_str());
    if (failed(env) || !id) {
        logLine("Failed to get method id of %s", method);
        return std::nullopt;
    }
    auto values = toArguments(env, arguments);
    Value answer = result;
    if (std::holds_alternative<std::monostate>(result)) {
        if (object)
            env->CallVoidMethodA(object, id, values.data());
        else
            env->CallStaticVoidMethodA(owner, id, values.data());
    } else if (std::holds_alternative<bool>(result)) {
        answer = (object ? env->CallBooleanMethodA(object, id, values.data())
                         : env->CallStaticBooleanMethodA(owner, id, values.data())) != JNI_FALSE;
    } else if (std::holds_alternative<int>(result)) {
        answer = static_cast<int>(object ? env->CallIntMethodA(object, id, values.data())
                                         : env->CallStaticIntMethodA(owner, id, values.data()));
    } else {
        jobject found = object ? env->CallObjectMethodA(object, id, values.data())
                               : env->CallStaticObjectMethodA(owner, id, values.data());
        if (found && !env->ExceptionCheck()) {
            if (std::holds_alternative<std::string>(result))
                answer = fromJava(env, static_cast<jstring>(found));
            else
                answer = std::make_shared<Reference>(env, found);
        }
    }
    if (!env->ExceptionCheck()) return answer;
    logLine("%s failed in Java", method);
    env->ExceptionDescribe();  // where
    env->ExceptionClear();
    return std::nullopt;
}

}  // namespace

void setVirtualMachine(void* javaVm) { machine = static_cast<JavaVM*>(javaVm); }

bool hasMethod(const std::string& className, const std::string& method, const std::string& signature) {
    auto* env = environment();
    if (!env) return false;
    Frame frame(env);
    jclass owner = findClass(env, className);
    jmethodID id = owner ? env->GetStaticMethodID(owner, method.c_str(), signature.c_str()) : nullptr;
    return !failed(env) && id;
}

Value callStatic(const std::string& className, const std::string& method, std::vector<Value> arguments, Value result) {
    auto* env = environment();
    if (!env) return result;
    Frame frame(env);
    jclass owner = findClass(env, className);
    return owner ? invoke(env, owner, nullptr, method, arguments, result).value_or(result) : result;
}

std::optional<Value> call(Reference& object, const std::string& method, std::vector<Value> arguments, Value result) {
    auto* env = environment();
    if (!env) return std::nullopt;
    Frame frame(env);
    return invoke(env, env->GetObjectClass(object.object), object.object, method, arguments, result);
}

Object Object::create(const std::string& className) {
    auto* env = environment();
    if (!env) return {};
    Frame frame(env);
    jclass owner = findClass(env, className);
    jmethodID constructor = owner ? env->GetMethodID(owner, "<init>", "()V") : nullptr;
    if (failed(env) || !constructor) return {};
    jobject made = env->NewObjectA(owner, constructor, nullptr);
    return failed(env) || !made ? Object() : Object(std::make_shared<Reference>(env, made));
}

Object Object::getInstance(const std::string& className) {
    auto found = callStatic(className, "getInstance", {}, std::shared_ptr<Reference>());
    return Object(std::get<std::shared_ptr<Reference>>(found));
}

}  // namespace jni

extern "C" JNIEXPORT jint JNI_OnLoad(JavaVM* vm, void*) {
    jni::setVirtualMachine(vm);
    return JNI_VERSION_1_6;
}
