#pragma once

#include "Classes/mission/MissionTable.h"
#include "Classes/ui/List.h"
#include "Classes/ui/Popup.h"

// The open missions of one chapter. The chosen one unfolds, to be played or swept. Playing leads to its story room.
class SelectMissionLayer : public Popup<SelectMissionLayer> {
public:
    static constexpr Place kPlace{.tag = 107, .z = 100, .stacks = true, .priority = -513};

    static SelectMissionLayer* createSelectMissionLayer() { return open(); }
    static SelectMissionLayer* getSelectMissionLayer() { return find(); }
    static void destorySelectMissionLayer() { closeIfOpen(); }
    // Opens on that mission, or tells why not.
    static void setSelectMissonLayerWithParameter(int gate, int mission, int type);

    static void resetRecordData() { g_SelectWorldId = g_selectMissionId = 0; }
    static GATETYPE getGateType() { return g_GateHardType; }  // the difficulty shown
    static void setGateType(GATETYPE type) { g_GateHardType = type; }

    bool init() override;
    void onExit() override;
    void destroyLayer() { close(); }
    void setSelectMissionLayer(int gate, int mission, int type);
    void selectGateByIndx(int gate);
    void reloadData(bool keepOffset);
    void refreshFaerieTime() { list_.refresh(); }  // the unfolded row tells stamina, tries and what is owned
    int getDefaultTouchPriority() const { return getTouchPriority(); }
    void setDefaultTouchPriority(int priority) { setTouchPriority(priority); }

private:
    using Mission = Ref<MissionTotalInfo>;

    void initLayer();
    void showCurrent();
    void initTableView();
    void initMissionVec();
    void refreshWorldName();
    void refreshLastAndNextBtn();
    void changeHardType(GATETYPE type);
    void turnTo(int gate);
    void selectMissionByIndex(int index);
    void selectMissionById(int mission, int type);
    void fillRow(Ui row, const Mission& mission, int index);
    void fillDetails(const Ui& details, const Mission& mission);

    void BtnEasy();
    void BtnHard();
    void BtnLast();
    void BtnNext();
    void BtnMap();
    void BtnAddTime(const MissionInfo& mission);
    void playBtnClick(const MissionInfo& mission);
    void playOneClick(const MissionInfo& mission) { sweep(mission, 1); }
    void playTenClick(const MissionInfo& mission) { sweep(mission, 10); }
    void sweep(const MissionInfo& mission, int runs);

    inline static GATETYPE g_GateHardType = GATE_TYPE_COMMON;
    inline static int g_SelectWorldId = 0, g_selectMissionId = 0, g_selectMissionType = 0;  // played last from here

    Ui root_;
    List<Mission> list_;
    int gate_ = 0;
    Mission selected_;
    bool awaitsProgress_ = false;  // without it the first chapter is shown
};

// How many sweeps are offered at once. `triesLeft` counts for hard missions only.
int affordableSweeps(int stamina, int cost, bool isHard, int triesLeft);
