#include "Classes/mission/showSuitOrStarWarn.h"

#include "Classes/core/tables/XMLParser.h"
#include "Classes/core/tables/suitsXML.h"
#include "Classes/mission/MissionManager.h"
#include "Classes/mission/SelectMissionLayer.h"
#include "Classes/shop/collections/CHandBookProxy.h"
#include "Classes/ui/commonSetting.h"
#include "engine/scene/Scene.h"

int showSuitOrStarWarn::showWarn(int gate) {
    gate_ = gate;
    auto* missions = MissionManager::getInstance();
    auto* suits = suitsXML::getInstance();
    auto tell = [this](const std::string& what) {
        return commonSetting::createCommonSettingLayer(
            what, [this] { btnEnsure(); }, {}, true, 30, true);
    };
    if (!MissionManager::isCommonGate(gate)) {
        if (missions->checkScountEnough(gate)) return 0;
        tell(text("MissionAbout_BigGateCollectStar", missions->getSCount(gate), missions->getGateNeedSCount(gate)));
        return 1;
    }
    const int suit = missions->getTaoZhuangIdByGateId(gate);
    if (!suits->issuitsExist(suit) || suits->isSuitAllHave(suit)) return 0;
    if (auto* dialog = tell(text("MissionAbout_BigGateCollectSuit", suits->getsuitsNameById(suit),
                                 suits->getsuitArchiveState(suit), suits->getclothNumById(suit))))
        dialog->setEnsuerButtonImg("ui/btnTagUI/btn_newEggDetails.png", true);
    return 1;
}

void showSuitOrStarWarn::btnEnsure(Object*) {
    commonSetting::destoryCommonSettingLayer();
    SelectMissionLayer::destorySelectMissionLayer();
    const int suit = missions().getTaoZhuangIdByGateId(gate_);
    if (MissionManager::isCommonGate(gate_) && suitsXML::getInstance()->issuitsExist(suit))
        CHandBookProxy::getInstancePtr()->openPanelByID(director().getRunningScene(), suit);
}
