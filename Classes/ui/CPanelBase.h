#pragma once

#include <map>
#include <string>

#include "engine/scene/Layer.h"

class LayoutAnimations;
enum class ControlEvent : uint16_t;

// A part of the screen that is built from a layout and known by its name.
class CPanelBase : public Layer {
public:
    explicit CPanelBase(std::string name) : name_(std::move(name)) {}

    virtual Node* loadFromCCB(const std::string& file);
    virtual void buildControls();
    virtual void close();
    virtual void adjustScreen();
    virtual void adjustOffset();

    Node* getRoot() const { return root_; }
    const std::string& getName() const { return name_; }

private:
    std::string name_;
    Node* root_ = nullptr;
};
