#pragma once

#include <string>

#include "Classes/ui/Ui.h"

// Builders beside those of Ui, for the hub and what is like it. Where a picture or file is missing the handle is empty.

// A menu whose items may be locked, and show a spark at the touch.
Ui addEffectMenu(const Ui& parent, Point at = {});
// To such a menu. The picture decides which lock it has; see UnLockManager.
Ui addLockable(const Ui& menu, const std::string& picture, Point at = {}, const Method<Node*>& tapped = {});

// An armature of "animation/NAME/", placed by the origin that it was drawn about; Ui::addArmature goes by its middle.
struct Movement {
    std::string name;    // none: the armature's own
    bool loops = false;  // whatever its file says
};
Ui addAnimation(const Ui& parent, const std::string& name, Point at, const Movement& movement = {});
void unloadAnimation(const std::string& name);

// An arrow that points the way: sideways and back, each in so many seconds, for ever.
void bob(const Ui& arrow, float way, float seconds);

// The scripts hear of touches on this layer or button, as those of a "popWindow".
void reportTouchesToScripts(const Ui& layer);
