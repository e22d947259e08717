#pragma once

#include <string>

#include "engine/scene/Layer.h"

// The skill cards and the slots they are worn in.
class EquipSkillLayer : public Layer {
public:
    static constexpr int kTag = 200;

    static EquipSkillLayer* create();
    static std::string getSkillNameBySkillId(int skillId);
    void saveSkillSlotSuccess();
    void refreshView();
    void showClickSkillBtnLevelUp(Object* object);
};
