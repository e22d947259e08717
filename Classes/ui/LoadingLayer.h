#pragma once

#include <string>
#include <vector>

#include "Classes/ui/Ui.h"
#include "Classes/ui/nodes/CPopUIManager.h"

class Texture;

// Covers the screen while a scene's pictures are loaded, one after the other: first the sheets ("x" means "x.pvr.ccz"
// with "x.plist"), then single ones ("y" means "y.png"). Then it calls back.
//
// Loading may fill only a share of the bar. The layer then stays until setAfterLoadingPercent(1), for example until the
// server has answered.
class LoadingLayer : public Layer, public NoPopup {
public:
    static constexpr int kTag = 125'801;

    static LoadingLayer* create() { return make<LoadingLayer>(); }

    void setNeedLoadingData(std::vector<std::string> atlases, std::vector<std::string> pictures);
    void setLoadingFinishCallBack(const Method<>& finished, float share, const std::string& tip);  // share in percent
    void setAfterLoadingPercent(float fraction, const std::string& tip);                           // of the rest

    void onEnter() override;
    void onExit() override;
    void update(float seconds) override;

private:
    enum class Step { Wait, Atlas, Picture, Finish };

    bool init() override;
    void loadAtlas();
    void loadPicture();
    void onAtlas(Texture* texture);
    void onPicture(Texture* texture);
    void moveBar(float percent);
    void showLoaded();
    void createTip();
    void finishLoading();
    void checkAfterLoadingData();

    std::vector<std::string> atlases_, pictures_;
    std::size_t atlasIndex_ = 0, pictureIndex_ = 0;
    Step step_ = Step::Wait;
    Method<> finished_;
    float share_ = 100, target_ = 100;  // percent of the bar
    std::string tip_;
    Ui bar_, percent_, tipLabel_;
};
