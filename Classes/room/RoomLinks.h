#pragma once

#include "engine/scene/Node.h"

// A link to an avatar or a piece of furniture. Reads as null while that is in no room, even if something still holds
// it.
template <class T>
class InRoom {
public:
    InRoom() = default;
    InRoom(std::nullptr_t) {}
    InRoom(T* target) : target_(target), node_(target) {}

    T* get() const { return node_ && node_->getParent() ? target_ : nullptr; }
    operator T*() const { return get(); }
    T* operator->() const { return get(); }

private:
    T* target_ = nullptr;
    Weak<Node> node_;
};

// PROPERTY for objects; the holder is Ref, Weak or InRoom.
//   LINK_PROPERTY(Weak, Layer, WallLayer)
#define LINK_PROPERTY(Holder, Type, Name)                \
public:                                                  \
    Type* get##Name() const { return link##Name##_; }    \
    void set##Name(Type* link) { link##Name##_ = link; } \
                                                         \
private:                                                 \
    Holder<Type> link##Name##_;                          \
                                                         \
public:

// The children of class T, as a list of its own: they may be removed during the walk. None for a null parent.
template <class T>
std::vector<Ref<T>> childrenOf(const Node* parent) {
    std::vector<Ref<T>> result;
    if (parent)
        for (const auto& child : parent->getChildren())
            if (auto* typed = dynamic_cast<T*>(child.get())) result.emplace_back(typed);
    return result;
}
