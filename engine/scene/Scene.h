#pragma once

#include "engine/scene/Director.h"
#include "engine/scene/Node.h"

// The root of what is shown. Scenes are told apart by their tag; popups are their direct children. Create it before
// what it shows: a phone that was unfolded gets its new shape here, and controls are placed by that.
class Scene : public Node {
public:
    static Scene* create() { return make<Scene>(); }
    Scene();

    // Called with (child, true) after a child was added and (child, false) before one is removed; null ends it.
    void setChildChangeCallback(const Method<Node*, bool>& callback) { childChange_ = callback; }

protected:
    void childChanged(Node* child, bool added) override { childChange_(child, added); }

private:
    Method<Node*, bool> childChange_;
};

// The first child of the running scene with this tag, when it is a T.
//   if (auto* hud = sceneChild<uiLayer>(103)) …
// More tags lead further down.
template <class T = Node>
T* sceneChild(int tag) {
    return child<T>(director().getRunningScene(), tag);
}
template <class T = Node>
T* sceneChild(std::initializer_list<int> tags) {
    return child<T>(director().getRunningScene(), tags);
}
