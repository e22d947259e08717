#include "Classes/app/update/CPanelProgress.h"

#include "Classes/app/update/CHotUpdate.h"
#include "Classes/core/tables/XMLParser.h"
#include "Classes/ui/panels/CPanelManager.h"
#include "engine/ui/ProgressTimer.h"

constexpr int kDownload = 1000, kPercent = 1001, kBarPlace = 1002, kTip = 1003, kSize = 1004;
constexpr int kPrompt = 2000, kPromptText = 2002, kYes = 2003;
constexpr int kBar = 10021;

static const bool known = registerPanel<CPanelProgress>("PanelProgress");

void CPanelProgress::buildControls() {
    addControl({kDownload});
    for (int tag : {kPercent, kBarPlace, kTip, kSize}) addControl({kDownload, tag});
    addControl({kPrompt});
    for (int tag : {2001, kPromptText, kYes}) addControl({kPrompt, tag});

    Ui place = ui()[{kDownload, kBarPlace}], size = ui()[{kDownload, kSize}];
    addControl(kBar, place.addProgress("picture/loadingLoadingBar.png"));
    size.at(place.position().x, size.position().y).anchor(0.5f, 0.5f);
    setTip("");
    setTipEx("");
    buildCtrUpEvents(method(this, &CPanelProgress::onYesClick), kYes);
}

void CPanelProgress::adjustScreen() {
    for (int tag : {kDownload, kPrompt}) ui()[tag].moveBy(0, static_cast<float>(-getYOffset()));
}

void CPanelProgress::showDlg(bool prompt) {
    ui()[kPrompt].show(prompt);
    ui()[kDownload].show(!prompt);
}

void CPanelProgress::setPercent(float percent) {
    if (auto* bar = control<ProgressTimer>(kBar)) bar->setPercentage(percent);
    ui()[{kDownload, kPercent}].text(format("%.0f%%", percent));
}

float CPanelProgress::getPercent() const {
    auto* bar = control<ProgressTimer>(kBar);
    return bar ? bar->getPercentage() : 0;
}

void CPanelProgress::setTip(const std::string& text) { ui()[{kDownload, kTip}].text(text); }
void CPanelProgress::setTipEx(const std::string& text) { ui()[{kDownload, kSize}].text(text); }

void CPanelProgress::setDownSize(float megabytes) {
    std::string size = format("%.2f", megabytes), question = text("hotupdate_wifi_tip", size);
    logLine("ddd %s", size);
    logLine("ddd %s", question);
    ui()[{kPrompt, kPromptText}].text(question);
}

void CPanelProgress::onYesClick() {
    showDlg(false);
    CHotUpdate::getInstancePtr()->startDownloadFile();
}
