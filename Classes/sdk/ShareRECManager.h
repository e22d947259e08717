#pragma once

#include <map>
#include <string>

#include "Classes/core/CSingleton.h"
#include "engine/base/Object.h"

enum class ShareRECPageType {};

// Where screen recording would be. This platform has none: every call is a line in the log.
class ShareRECManager : public Object, public CSingleton<ShareRECManager> {
public:
    using Parameters = std::map<std::string, std::string>;

    void registerApp();
    void setCommonInfo();
    void starRecord();
    void stopRecord();
    void stopRecordCallBack(int error);
    void playLastRecord();
    std::string lastRecordingPath();
    void editLastRecord(const std::string& title, const Parameters* parameters);
    void editLastRecord();
    void editLastRecordCallBack();
    void editLastRecordCallBack(bool cancel);
    void open(const char* title, ShareRECPageType page, const Parameters* parameters);
    void setSyncAudioComment(bool on);
    void closeShareREC();
};
