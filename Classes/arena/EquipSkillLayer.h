#pragma once

#include <array>
#include <string>

#include "Classes/arena/SkillTable.h"
#include "Classes/ui/List.h"
#include "Classes/ui/Popup.h"

class SkillCard;

// The skill cards and the five slots they are worn in. What is arranged here counts once it has been saved.
class EquipSkillLayer : public Popup<EquipSkillLayer> {
public:
    static constexpr int kTag = 200, kSlots = 5;
    static constexpr Place kPlace{.tag = kTag, .coversFigure = true, .priority = -383, .view = "Skill"};

    static std::string getSkillNameBySkillId(int skillId);
    static void saveSkillSlotSuccess();
    void refreshView();  // after a skill has risen; the arrangement stays
    void saveSkillSlot();
    void backToTheGame();

    // ---- What the cards tell
    void showDetail(SkillCard* card, Touch* touch);
    void showDetailMiddle(int skillId);
    bool showsDetail() const;
    void showFullScreenCard(SkillCard* card);
    void moveCard(SkillCard* card, Touch* touch);
    void cardRecover(SkillCard* card, Touch* touch);  // it is dropped
    void letGo();                                     // the drag or hold is over
    void changeCard(int from, int to);                // slots counted from 0; what is there goes the other way
    void requestLevelUp(int skillId);

    // ---- For the novice guide
    Node* showClickSaveSkillBtn() const;
    Node* showClickSkillBtnLevelUp(Object* sender = nullptr) const;  // the first card, or null
    Node* showClickBackAfterSkillLevelUp() { return this; }

    bool init() override;
    void onEnter() override;
    void ccTouchEnded(Touch* touch) override;

private:
    struct Slot {
        Ui ground, highlight;
    };

    void addLayout();
    void addSlots();
    void showEquipped();
    void showMaterials();
    void showTip(const skillDetail& skill, Point at);
    void equip(skillDetail& skill, int slot);
    void highlight(int slot);
    int slotAt(Point point) const;         // 1 to 5; 0: none
    skillDetail* skillIn(int slot) const;  // null: none

    Ui root_, dragged_;
    std::array<Slot, kSlots> slots_;
    List<Ref<skillDetail>> skills_;
    bool mayRise_ = false;  // when they were shown
};
