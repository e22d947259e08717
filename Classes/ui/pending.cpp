// What this folder declares and nobody has built yet. Building a feature deletes its lines here.
#include "Classes/core/Pending.h"

#include "Classes/core/XMLParser.h"
#include "Classes/ui/CPanelBase.h"
#include "Classes/ui/CPanelManager.h"
#include "Classes/ui/commonSetting.h"
#include "Classes/ui/tipS.h"
#include "engine/scene/Scene.h"

Node* CPanelBase::loadFromCCB(const std::string&) {
    PENDING();
    return nullptr;
}
void CPanelBase::buildControls() { PENDING(); }
void CPanelBase::close() { PENDING(); }
void CPanelBase::adjustScreen() { PENDING(); }
void CPanelBase::adjustOffset() { PENDING(); }

tipS* tipS::create(const std::string& text, int) {
    logLine("tipS::%s", text);
    return nullptr;
}
tipS* tipS::createWithXml(const std::string& key) { return create(text(key)); }

// Invisible so far, and without buttons.
commonSetting* commonSetting::createCommonSettingLayer(const std::string& text, const Method<Node*>&,
                                                       const Method<Node*>&, bool, int, bool) {
    logLine("a dialog: %s", text);
    Scene* scene = director().getRunningScene();
    if (!scene) return nullptr;
    auto* dialog = make<commonSetting>();
    scene->addChild(dialog, 1000, kTag);
    return dialog;
}
void commonSetting::destoryCommonSettingLayer() {
    if (auto* dialog = getCommonSetting()) dialog->removeFromParent();
}
commonSetting* commonSetting::getCommonSetting() { return sceneChild<commonSetting>(kTag); }

void CPanelManager::closeAll() { PENDING(); }
CPanelBase* CPanelManager::get(const std::string&) const {
    PENDING();
    return nullptr;
}
CPanelBase* CPanelManager::getOrCreateFromFile(const std::string&, const std::string&) {
    PENDING();
    return nullptr;
}
