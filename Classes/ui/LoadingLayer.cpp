#include "Classes/ui/LoadingLayer.h"

#include "Classes/core/Hooks.h"
#include "Classes/ui/Builders.h"
#include "engine/base/Format.h"
#include "engine/draw/Sprite.h"
#include "engine/io/Files.h"
#include "engine/scene/Action.h"
#include "engine/scene/Scene.h"
#include "engine/ui/ProgressTimer.h"

namespace {

constexpr const char* kStars = "loadingXingXing";
constexpr int kTipTag = 1011;
constexpr Color3 kPink{247, 136, 185};
constexpr Color4 kPaper{255, 243, 238, 255};

const Hook show(&Hooks::showLoading, [](LoadingRequest request) {
    Scene* scene = director().getRunningScene();
    if (!scene) return;
    auto* layer = LoadingLayer::create();
    layer->setLoadingFinishCallBack(request.finished, request.percent, request.tip);
    layer->setNeedLoadingData(std::move(request.atlases), std::move(request.pictures));
    scene->addChild(layer, 100'000, LoadingLayer::kTag);
});
const Hook showProgress(&Hooks::showLoadingProgress, [](float fraction, const std::string& tip) {
    if (auto* layer = sceneChild<LoadingLayer>(LoadingLayer::kTag)) layer->setAfterLoadingPercent(fraction, tip);
});

Ui addText(const Ui& parent, const std::string& text, Point at, float outline) {
    return parent.addLabel(text, 30, at).color(kPink).outline(ink::kBark, outline);
}

// A picture of this kind, named with or without its ending.
std::string withEnding(const std::string& name, const char* ending) {
    return name.find(ending) == std::string::npos ? name + ending : name;
}

std::string sheetOf(std::string atlas) {
    if (auto ending = atlas.find(".pvr.ccz"); ending != std::string::npos) atlas.resize(ending);
    if (atlas.ends_with('.')) atlas.pop_back();
    return atlas + ".plist";
}

}  // namespace

bool LoadingLayer::init() {
    TextureCache::get().removeUnused();
    setTouchPriority(-38'400);
    setModal(true);

    const Ui screen(this, "loading");
    screen.addColor(kPaper).z(-1);  // tall screens show more than the picture
    const Ui background = screen.addSprite("animation/loadingXingXing/loadingBackground.png", {320, 568}).tag(1);
    bar_ = background.addProgress("animation/loadingXingXing/loadingBarBar.png", background.middle() - Point(0, 10));
    bar_.as<ProgressTimer>()->setBarChangeRate({0, 1});  // fills upwards
    percent_ = addText(background, "0%", bar_.position() - Point(0, 100), 2).tag(2);
    addAnimation(background, kStars, {320, 568}, {"xingxing", true}).scale(1.75f);
    return true;
}

void LoadingLayer::setNeedLoadingData(std::vector<std::string> atlases, std::vector<std::string> pictures) {
    atlases_ = std::move(atlases);
    pictures_ = std::move(pictures);
}

void LoadingLayer::setLoadingFinishCallBack(const Method<>& finished, float share, const std::string& tip) {
    finished_ = finished;
    share_ = target_ = share;
    tip_ = tip;
}

void LoadingLayer::onEnter() {
    Layer::onEnter();
    step_ = Step::Atlas;
    scheduleUpdate();
}

void LoadingLayer::onExit() {
    Layer::onExit();
    unloadAnimation(kStars);
}

// One picture is on its way at a time, and a frame begins at most one.
void LoadingLayer::update(float) {
    percent_.text("%d%%", static_cast<int>(bar_.as<ProgressTimer>()->getPercentage()));
    switch (std::exchange(step_, Step::Wait)) {
        case Step::Atlas:
            if (atlases_.empty())
                step_ = Step::Picture;
            else
                loadAtlas();
            break;
        case Step::Picture:
            if (pictures_.empty())
                step_ = Step::Finish;
            else
                loadPicture();
            break;
        case Step::Finish: finishLoading(); break;
        case Step::Wait: break;
    }
}

void LoadingLayer::loadAtlas() {
    TextureCache::get().addAsync(withEnding(atlases_[atlasIndex_], ".pvr.ccz"), method(this, &LoadingLayer::onAtlas));
}
void LoadingLayer::loadPicture() {
    TextureCache::get().addAsync(withEnding(pictures_[pictureIndex_], ".png"), method(this, &LoadingLayer::onPicture));
}

void LoadingLayer::onAtlas(Texture* texture) {
    const std::string& atlas = atlases_[atlasIndex_];
    if (texture)
        FrameCache::get().addSheet(sheetOf(atlas), texture);
    else
        logLine("没有找到%s,跳过", atlas);
    ++atlasIndex_;
    showLoaded();
    if (atlasIndex_ == atlases_.size()) writeLog("加载pvr完毕,开启加载png");
    step_ = atlasIndex_ == atlases_.size() ? Step::Picture : Step::Atlas;
}

void LoadingLayer::onPicture(Texture* texture) {
    if (!texture) logLine("没有找到%s,跳过", pictures_[pictureIndex_]);
    ++pictureIndex_;
    showLoaded();
    if (pictureIndex_ == pictures_.size()) writeLog("加载png完毕");
    step_ = pictureIndex_ == pictures_.size() ? Step::Finish : Step::Picture;
}

void LoadingLayer::moveBar(float percent) {
    bar_.node()->stopAllActions();
    bar_.run(act::progressTo(0.2f, percent));
}

void LoadingLayer::showLoaded() {
    auto done = static_cast<float>(atlasIndex_ + pictureIndex_);
    moveBar(done / static_cast<float>(atlases_.size() + pictures_.size()) * share_);
}

void LoadingLayer::setAfterLoadingPercent(float fraction, const std::string& tip) {
    tip_ = tip;
    createTip();
    target_ = share_ + (100 - share_) * fraction;
    bool loaded = atlasIndex_ == atlases_.size() && pictureIndex_ == pictures_.size();
    if (!loaded) return;  // finishLoading() goes on from there
    moveBar(target_);
    if (target_ >= 100) step_ = Step::Finish;
}

void LoadingLayer::createTip() {
    if (!tipLabel_) tipLabel_ = addText(this, "", {320, 350}, 1).z(2).tag(kTipTag);
    tipLabel_.text(tip_);
}

void LoadingLayer::finishLoading() {
    writeLog("全部加载完毕");
    moveBar(target_);
    createTip();
    runAction(act::sequence({act::delay(0.2f), act::call([this] { std::exchange(finished_, {})(); }), act::delay(0.2f),
                             act::call(method(this, &LoadingLayer::checkAfterLoadingData))}));
}

void LoadingLayer::checkAfterLoadingData() {
    createTip();
    if (target_ >= 100) removeFromParent();
}
