#include "engine/base/Object.h"

#include <algorithm>
#include <vector>

#include "engine/base/ObjectCount.h"

void (*onScriptedObjectGone)(Object* object) = nullptr;

class ReleasePool {
public:
    static void add(Object* object) {
        ++object->pooled_;
        objects().push_back(object);
    }
    static void drain() {
        // What dies here may hand further objects to the pool.
        while (!objects().empty()) {
            std::vector<Object*> now;
            now.swap(objects());
            draining().push_back(&now);
            for (std::size_t i = 0; i < now.size(); ++i) {
                Object* object = std::exchange(now[i], nullptr);
                if (!object) continue;
                --object->pooled_;
                object->release();
            }
            draining().pop_back();
        }
    }
    // An object that is deleted outright may stand in the list that is being emptied as well.
    static void forget(Object* object) {
        std::replace(objects().begin(), objects().end(), object, (Object*)nullptr);
        for (auto* list : draining()) std::replace(list->begin(), list->end(), object, (Object*)nullptr);
    }

private:
    static std::vector<Object*>& objects() {
        static auto* list = new std::vector<Object*>;
        return *list;
    }
    static std::vector<std::vector<Object*>*>& draining() {
        static auto* lists = new std::vector<std::vector<Object*>*>;
        return *lists;
    }
};

void drainReleasePool() { ReleasePool::drain(); }

static unsigned nextId = 0, gone = 0;

unsigned countLivingObjects() { return nextId - gone; }

Object::Object() : id_(++nextId) {}
Object::Object(const Object&) : id_(++nextId) {}

Object::~Object() {
    ++gone;
    dropCell();
    if (pooled_) ReleasePool::forget(this);  // deleted outright
    if (scriptValue_ && onScriptedObjectGone) onScriptedObjectGone(this);
}

void Object::dropCell() {
    if (!cell_) return;
    cell_->object_ = nullptr;
    std::exchange(cell_, nullptr)->release();
}

void Object::release() {
    if (--count_ > 0) return;
    // Destructors dispatch events. Whoever hears them must neither find this object any more nor end it again.
    dropCell();
    count_ = 1;
    delete this;
}

void Object::autorelease() { ReleasePool::add(this); }

WeakCell* WeakCell::of(const Object* object) {
    auto* owner = const_cast<Object*>(object);
    if (!owner->cell_) owner->cell_ = new WeakCell(owner);
    return owner->cell_;
}

void WeakCell::release() {
    if (--count_ == 0) delete this;
}
