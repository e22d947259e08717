#pragma once

#include "Classes/ui/List.h"
#include "Classes/ui/Popup.h"

// The popup in which the owner of a courtyard chooses what to plant in a pot.
class SeedSelectLayer : public Popup<SeedSelectLayer> {
public:
    static constexpr Place kPlace{.tag = 1201, .priority = -276, .view = "SeedSelect"};

    static void createSeedSelectLayer(int pot, int seed);  // asks the scripts, which open this or a view of their own
    static SeedSelectLayer* getSeedSelectLayer() { return find(); }
    static void destorySeedSelectLayer() { closeIfOpen(); }

    SeedSelectLayer(int pot, int seed) : potIndex(pot), selectedSeedId(seed) {}
    bool init() override;
    void setSelectSeed(int seed);

    void BtnPlant();
    void BtnEnsurePlant();
    void BtnCancelPlant();

private:
    void initCell(Ui cell, const int& seed);
    void refreshSelectedSeedId();
    void showSelected();
    void plant();

    int potIndex, selectedSeedId;
    Ui root_;
    List<int> seedTable;
};
