#pragma once

#include <string>

#include "engine/scene/Layer.h"

// The game's yes/no dialog.
class commonSetting : public Layer {
public:
    static constexpr int kTag = 1210;

    // On the running scene. A button without an action does nothing; the dialog stays until somebody closes it.
    static commonSetting* createCommonSettingLayer(const std::string& text, const Method<Node*>& accept,
                                                   const Method<Node*>& cancel, bool singleButton, int fontSize,
                                                   bool closesOnOutsideTap);
    static void destoryCommonSettingLayer();
    static commonSetting* getCommonSetting();  // the one on the running scene, or null
};
