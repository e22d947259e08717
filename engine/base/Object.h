#pragma once

#include <cstddef>
#include <type_traits>
#include <utility>

// Whatever the scene tree or the scripts can hold derives from Object and is counted. Main thread only.
//
// Three ways to keep one:
//   Ref<T>   owns a share: the object lives at least as long.
//   Weak<T>  borrows: reads as null once the object is gone.
//   T*       borrows for the length of a call, or from an owner that clears it.
// Make objects with make<T>() or a class's own create(); both hand out objects that die at the end of the frame unless
// somebody keeps them.
class Object {
public:
    Object();
    Object(const Object& other);  // a copy has a count, an id and a script value of its own
    Object& operator=(const Object&) { return *this; }
    virtual ~Object();

    virtual bool init() { return true; }
    virtual void update(float /*seconds*/) {}
    virtual Object* copy() const { return nullptr; }  // a new object outside the release pool, for classes that can

    void retain() { ++count_; }
    void release();
    void autorelease();  // released when the frame ends

    int getRetainCount() const { return count_; }
    unsigned getId() const { return id_; }  // never used twice

    // Whether any Weak may point here. Lists of borrowed targets need no search for others.
    bool isBorrowed() const { return cell_; }

    // Set while a script holds this object; the script engine is told when the object dies.
    bool hasScriptValue() const { return scriptValue_; }
    void setScriptValue(bool has) { scriptValue_ = has; }

private:
    friend class WeakCell;
    friend class ReleasePool;
    void dropCell();

    int count_ = 1;
    unsigned id_;
    class WeakCell* cell_ = nullptr;
    int pooled_ = 0;  // how many of its shares wait in the release pool
    bool scriptValue_ = false;
};

// Empties the pool of objects that wait for the end of the frame. The frame loop calls it; tests may.
void drainReleasePool();

// The script engine's hook: called from the destructor of an object that has a script value.
extern void (*onScriptedObjectGone)(Object* object);

// Remembers whether an object still lives. Shared by all Weak references to it.
class WeakCell {
public:
    static WeakCell* of(const Object* object);
    Object* get() const { return object_; }
    void retain() { ++count_; }
    void release();

private:
    friend class Object;
    explicit WeakCell(Object* object) : object_(object) {}
    Object* object_;
    int count_ = 1;  // the object's own share
};

// T may be incomplete where a Ref is only stored, copied or destroyed.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : object_(object), counted_(object) { hold(); }
    Ref(const Ref& other) : object_(other.object_), counted_(other.counted_) { hold(); }
    Ref(Ref&& other) noexcept
        : object_(std::exchange(other.object_, nullptr)), counted_(std::exchange(other.counted_, nullptr)) {}
    template <class U>
    Ref(const Ref<U>& other) : Ref(other.get()) {}
    ~Ref() { drop(); }

    Ref& operator=(Ref other) noexcept {
        std::swap(object_, other.object_);
        std::swap(counted_, other.counted_);
        return *this;
    }

    T* get() const { return object_; }
    operator T*() const { return object_; }
    T* operator->() const { return object_; }
    T& operator*() const { return *object_; }

private:
    void hold() {
        if (counted_) counted_->retain();
    }
    void drop() {
        if (counted_) counted_->release();
    }

    T* object_ = nullptr;
    Object* counted_ = nullptr;
};

// The object behind a pointer, also behind a pure role such as a delegate; null when it is none.
template <class T>
Object* objectOf(T* target) {
    if constexpr (std::is_convertible_v<T*, const Object*>)
        return const_cast<Object*>(static_cast<const Object*>(target));
    else if constexpr (std::is_polymorphic_v<T>)
        return const_cast<Object*>(dynamic_cast<const Object*>(target));
    else
        return nullptr;
}

// Also for roles. One that is played by no Object never reads as null.
template <class T>
class Weak {
public:
    Weak() = default;
    Weak(std::nullptr_t) {}
    Weak(T* target) : object_(target) {
        if (const Object* object = objectOf(target)) cell_ = WeakCell::of(object);
        hold();
    }
    template <class U>
    Weak(const Ref<U>& other) : Weak(other.get()) {}
    Weak(const Weak& other) : object_(other.object_), cell_(other.cell_) { hold(); }
    Weak(Weak&& other) noexcept
        : object_(std::exchange(other.object_, nullptr)), cell_(std::exchange(other.cell_, nullptr)) {}
    ~Weak() {
        if (cell_) cell_->release();
    }

    Weak& operator=(Weak other) noexcept {
        std::swap(object_, other.object_);
        std::swap(cell_, other.cell_);
        return *this;
    }

    T* get() const { return !cell_ || cell_->get() ? object_ : nullptr; }
    operator T*() const { return get(); }
    T* operator->() const { return get(); }

private:
    void hold() {
        if (cell_) cell_->retain();
    }

    T* object_ = nullptr;
    WeakCell* cell_ = nullptr;
};

// Keeps an object alive during a call into it. The call may release it, or even delete it outright.
class KeepAlive {
public:
    explicit KeepAlive(Object* object) : object_(object) {
        if (object) object->retain();
    }
    ~KeepAlive() {
        if (Object* object = object_) object->release();
    }
    KeepAlive(const KeepAlive&) = delete;
    KeepAlive& operator=(const KeepAlive&) = delete;

private:
    Weak<Object> object_;
};

// Builds a T and runs its init(); null when that fails. Every create() goes through here.
template <class T, class... Args>
T* make(Args&&... args) {
    T* object = new T(std::forward<Args>(args)...);
    Object* counted = object;
    if (!counted->init()) {
        counted->release();
        return nullptr;
    }
    counted->autorelease();
    return object;
}
