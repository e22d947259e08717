#include "Classes/ui/tipS.h"

#include "Classes/core/Hooks.h"
#include "Classes/core/analytics/TalkingDataManager.h"
#include "Classes/core/tables/ItemKind.h"
#include "Classes/core/tables/XMLParser.h"
#include "Classes/core/util/Text.h"
#include "Classes/ui/Ui.h"
#include "engine/scene/Action.h"
#include "engine/scene/Scene.h"

static const Hook toast(&Hooks::showToast, [](const std::string& text) { tipS::create(text); });

constexpr const char* kNoMoney = "没有足够的货币";  // this very text also opens the shop for diamonds
constexpr float kStripWidth = 640;
constexpr float kMargin = 20;

tipS* tipS::create(const std::string& text, int type) {
    logLine("tipS::%s", text);
    if (text == kNoMoney) {
        writeLog("Add Diamond button");
        hooks().offerToBuy(kDiamondItem);
        TalkingDataManager::onMainUIEvent("MainUI_35");
    }
    auto* scene = director().getRunningScene();
    if (scene)
        for (const auto& child : scene->getChildren())
            if (auto* last = dynamic_cast<tipS*>(child.get())) last->destoryLayer();
    textType = type;
    auto* toast = make<tipS>(text);
    toast->setOpacity(0);
    toast->runAction(act::fadeIn(1.5f));
    if (scene) scene->addChild(toast, 1'000'000, kTag);
    return toast;
}

tipS* tipS::createWithXml(const std::string& key) { return create(::text(key)); }

bool tipS::init() {
    Ui label = Ui(this).addLabel(text_, 22, screenMiddle()).color(ink::kBrown).z(1000).tag(2);
    if (label.size().width > kStripWidth - 2 * kMargin) label.size({kStripWidth - 2 * kMargin, 0});
    Ui strip = Ui(this).addFrame("ui/homeUI/homeUI_dialogBgNew.png", {kStripWidth, label.size().height + 50});
    strip.insets(0, 0, 15, 15).at(screenMiddle()).z(999).tag(1);
    setCascading(true);
    scheduleOnce(method(this, &tipS::destoryLayer), 2);
    return true;
}

void tipS::destoryLayer(float) {
    if (leaving_) return;
    leaving_ = true;
    unschedule(method(this, &tipS::destoryLayer));
    stopAllActions();
    runAction(act::sequence({act::fadeTo(2, 0), act::removeSelf()}));
}

tipsEx* tipsEx::create(const std::string& text, int type) {
    textType = type;
    auto* toast = make<tipsEx>(text);
    if (auto* last = sceneChild<tipsEx>(kTag)) last->removeFromParent();
    if (auto* scene = director().getRunningScene()) scene->addChild(toast, 10'000, kTag);
    return toast;
}

tipsEx::tipsEx(const std::string& text) : text_(splitStringWithLineLength(text, 30)) {
    if (text_.ends_with('\n')) text_.pop_back();  // the last line was full
    setTouchPriority(-640);
    setTouchEnabled(true);
}

bool tipsEx::init() {
    Ui label = Ui(this).addLabel(text_, 22, screenMiddle()).outline(ink::kBark, 1).z(1000);
    Ui(this).addFrame("ui/homeUI/homeUI_dialogBG.png", label.size() + Size(80, 15), screenMiddle()).z(999).tag(1);
    return true;
}

bool tipsEx::ccTouchBegan(Touch*) {
    destoryLayer();
    return true;
}
