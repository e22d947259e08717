#pragma once

#include <string>
#include <vector>

#include "Classes/ui/List.h"
#include "Classes/ui/Popup.h"

class Armature;
enum class MovementEvent;

// The pictures of the four groups of days, from that of this weekday (0 Sunday) on.
std::vector<std::string> digSchedulePictures(int weekday);

// Explains the treasure hunt: the digs left, the week's schedule, and a little scene of a dig.
class PublicSceneTipBoard : public Popup<PublicSceneTipBoard> {
public:
    static constexpr Place kPlace{.tag = 504, .z = 305, .priority = -1025};

    bool init() override;
    void BtnAddDigNumber();
    void onListenerBuyDigNumberCallback();

    // The scene, in its order.
    void restartPlayerAnimation();
    void beginDig();
    void showRollItemPao(int machine);
    void changeRollItemPic(Node* icon);
    void digFinish();
    void movementCallback(Armature* avatar, MovementEvent event, const std::string& movement);

private:
    void refresh();
    void fillRow(Ui row, const std::string& picture, int index);
    void addScene(const Ui& frame);
    Ui replaceBubble(float y);
    void play(const std::string& movement, int blendIn);

    std::vector<int> prizes_;
    Ui digButton_, scenery_, avatar_, bubble_;
    List<std::string> days_;
};
