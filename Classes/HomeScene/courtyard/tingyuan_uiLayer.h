#pragma once

#include <string>

#include "Classes/room/SceneFlow.h"
#include "Classes/ui/List.h"
#include "engine/scene/Layer.h"

// What lies over a courtyard: its name, the ways out, and for its owner a board with the visitors' messages.
class tingyuan_uiLayer : public Layer {
public:
    static constexpr int kTag = 1200;

    static tingyuan_uiLayer* addTingYuanUiLayer();  // in place of the home's display; the one that is there already
    static tingyuan_uiLayer* getTingYuanUiLayer();
    static void destoryTingYuanLayer();
    static tingyuan_uiLayer* create() { return make<tingyuan_uiLayer>(); }

    bool init() override;
    void onEnter() override;
    void onExit() override;

    void BtnBack();
    void BtnFriendTingYuan();
    void BtnGuangGuang();
    void BtnEnterRoom();
    void BtnTableBack();
    void BtnTableChange();  // slides the board up or down
    void setTableButtonEnabled() { boardArrow.enable(); }
    void reloadWishMessageList();

private:
    void addButtons();
    void addBoard();
    void initCell(Ui row, const std::string& message);

    List<std::string> messageTable;
    Ui messageBoard, boardArrow;
    bool boardOpen = false;
    WayBackIn wayBack;
};
