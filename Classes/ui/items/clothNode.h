#pragma once

#include "Classes/ui/Ui.h"

class Button;

// A piece of clothing as a button: picture, name and stars.
class clothNode : public Node {
public:
    // The button's tag is the id. Without a handler it cannot be tapped. Hidden for an unknown id.
    static clothNode* create(int clothId, const Method<Node*, ControlEvent>& clicked, int touchPriority,
                             bool zoomsWhenPressed) {
        return make<clothNode>(clothId, clicked, touchPriority, zoomsWhenPressed);
    }
    clothNode(int clothId, const Method<Node*, ControlEvent>& clicked, int touchPriority, bool zoomsWhenPressed)
        : clothId_(clothId), clicked_(clicked), touchPriority_(touchPriority), zooms_(zoomsWhenPressed) {}
    bool init() override;

    int getClothId() const { return clothId_; }
    void setClothId(int clothId);
    void setHighLight(bool on);

private:
    int clothId_;
    Method<Node*, ControlEvent> clicked_;
    int touchPriority_;
    bool zooms_;
    Ui face_;
    Button* button_ = nullptr;
};
