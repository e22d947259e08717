#pragma once

#include <memory>
#include <string>

#include "engine/scene/Node.h"

enum class ControlEvent : uint16_t;

// What an owner of a layout may want to hear while it is read. All optional.
class LayoutOwner {
public:
    virtual ~LayoutOwner() = default;
    virtual bool onAssignLayoutMember(const std::string& /*member*/, Node* /*node*/) { return false; }
    virtual Method<Node*> onResolveLayoutMenuSelector(const std::string& /*name*/) { return {}; }
    virtual Method<Node*, ControlEvent> onResolveLayoutControlSelector(const std::string& /*name*/) { return {}; }
};

// Reads "ccbi/NAME.ccbi": with or without folder and ending. The form of the files is described beside those of the
// demo content. Null, with a line in the log, when the file is missing or broken; parsed files are remembered.
Node* readLayout(const std::string& name, LayoutOwner* owner = nullptr);

// Gives a button or menu item its handler. False, with a line in the log, when the node is neither.
//   onClick(child(root, {1, 4}), method(this, &Shop::buy));
bool onClick(Node* button, const Method<Node*, ControlEvent>& clicked);

// Layouts take a picture of such a sheet from its single file instead.
void addIgnorePlst(const std::string& sheet);
void forgetLayouts();  // read all files anew

// A layout's timelines. They belong to its root, as its user object.
class LayoutAnimations : public Object {
public:
    // Also while one runs, which then ends where it is, unreported. False when there is no timeline of that name.
    bool run(const std::string& name, const Method<>& finished = {});
    bool isRunning() const;

private:
    friend class LayoutReader;
    struct State;
    std::shared_ptr<State> state_;
};
LayoutAnimations* layoutAnimations(const Node* root);  // null when it has none
