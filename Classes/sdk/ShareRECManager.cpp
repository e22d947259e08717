#include "Classes/sdk/ShareRECManager.h"

#include "engine/base/Format.h"
#include "engine/scene/Director.h"

void ShareRECManager::registerApp() {
    logLine("ShareRECManager::registerApp");
    setCommonInfo();
}

void ShareRECManager::setCommonInfo() {
    Size visible = director().getVisibleSize();
    logLine("ShareRECManager size = %f, %f", visible.width, visible.height);
}

void ShareRECManager::starRecord() { logLine("ShareRECManager::starRecord"); }
void ShareRECManager::stopRecord() { logLine("ShareRECManager::stopRecord"); }
void ShareRECManager::stopRecordCallBack(int error) { logLine("ShareRECManager::finishRecord error = %d", error); }
void ShareRECManager::playLastRecord() { logLine("ShareRECManager::playLastRecord"); }

std::string ShareRECManager::lastRecordingPath() {
    std::string none;
    logLine("lastRecordingPath = %s", none);
    return none;
}

void ShareRECManager::editLastRecord(const std::string&, const Parameters*) {
    logLine("ShareRECManager::editLastRecord AAA");
}
void ShareRECManager::editLastRecord() { logLine("ShareRECManager::editLastRecord BBB"); }
void ShareRECManager::editLastRecordCallBack() { logLine("ShareRECManager::editLastRecordCallBack"); }

void ShareRECManager::editLastRecordCallBack(bool cancel) {
    logLine("ShareRECManager::editLastRecordCallBack  cancel = %s", cancel ? "YES" : "NO");
    Parameters none;
    open("", {}, &none);
}

void ShareRECManager::open(const char*, ShareRECPageType, const Parameters*) { logLine("ShareRECManager::open"); }
void ShareRECManager::setSyncAudioComment(bool) { logLine("ShareRECManager::setSyncAudioComment"); }
void ShareRECManager::closeShareREC() { logLine("ShareRECManager::closeShareREC"); }
