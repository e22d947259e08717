#pragma once

#include <memory>

#include "engine/base/Object.h"

struct lua_State;

// Engine objects as script values. An object has one value as long as it lives, so that what scripts hang on it stays;
// once it is gone the value is empty, and using it is an error in the script instead of a crash. Anything else is a
// copy that belongs to the script.
namespace lua {

void openObjects(lua_State* state);
void closeObjects(lua_State* state);  // before the state is closed

using IsA = bool (*)(Object*);

// Makes a type known, with the functions of its base. A base comes before what derives from it. `isA` tells whether an
// engine object is of this type, for tolua.cast.
void declareType(lua_State* state, const char* type, const char* base, IsA isA = nullptr);
// The type under which scripts know an object's class, or the nearest class above it.
const char* boundType(Object& object);
void pushMetatable(lua_State* state, const char* type);  // nil when unknown

void pushObject(lua_State* state, Object* object, const char* type);  // nil for null
// For an object made by the script: the script holds the share that the caller had, and drops it with the value.
void pushOwnedObject(lua_State* state, Object* object, const char* type);
// What a script value of an engine object holds.
struct ObjectValue {
    Weak<Object> object;
    const void* mark;
    bool owned;  // the script has a share of the object
};

// The object that a method is called on, its type being checked. It lives until the call is over: it may remove itself
// from the tree, or even delete itself.
class CalledObject {
public:
    explicit CalledObject(void* value) : value_(static_cast<ObjectValue*>(value)), object_(value_->object) {
        if (object_) object_->retain();
    }
    ~CalledObject() {
        if (value_->object) object_->release();
    }
    CalledObject(const CalledObject&) = delete;
    CalledObject& operator=(const CalledObject&) = delete;
    Object* get() const { return object_; }

private:
    ObjectValue* value_;
    Object* object_;
};

// Null when there is something else, or when the object is gone.
Object* objectAt(lua_State* state, int index);

// What a script value of anything else holds. The pointer comes first, where tolua looks for it.
struct PlainValue {
    void* pointer;
    std::shared_ptr<void> owner;  // holds what the pointer leads to
};
void pushPlain(lua_State* state, void* pointer, std::shared_ptr<void> owner, const char* type);  // nil for null
// For a part of the value there: keeps all of it alive.
std::shared_ptr<void> ownerAt(lua_State* state, int index);

// Ends a value that the script made before it is collected. Of an engine object it drops the script's share.
void endValue(lua_State* state, int index);

}  // namespace lua
