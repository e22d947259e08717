#pragma once

#include <optional>

#include "Classes/HomeScene/courtyard/TingYuanManager.h"
#include "Classes/ui/Popup.h"

// The popup that shows what grows in a pot and how long it still takes. Its owner may change the seed, or harvest
// early.
class FlowerViewLayer : public Popup<FlowerViewLayer> {
public:
    static constexpr Place kPlace{.tag = 1202, .priority = -256, .view = "FlowerView"};

    static void createFlowerViewLayer(int pot, bool isOwner);  // asks the scripts, which open this or their own view
    static FlowerViewLayer* getFlowerViewLayer() { return find(); }
    static void destoryFlowerViewLayer() { closeIfOpen(); }

    FlowerViewLayer(int pot, bool isOwner) : potIndex(pot), isOwner(isOwner) {}
    bool init() override;
    void onEnter() override;
    void update(float seconds) override;

    void BtnChange();
    void BtnHarvest();
    void EnsureHarvest();
    void CancelHarvest();

private:
    void showLayer();
    void follow();
    void harvest();

    int potIndex;
    bool isOwner;
    std::optional<StrSeedInfo> seedInfo;
    int currency_ = 0, fullPrice_ = 0;  // of harvesting early
    int price_ = 0, secondsShown_ = -1;
    Ui root_;
};
