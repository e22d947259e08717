#pragma once

#include <string>

#include "Classes/core/CSingleton.h"
#include "engine/base/Values.h"

// Where local push notifications would be. This platform has none; the scripts call it all the same.
class IOSPush : public Object, public CSingleton<IOSPush> {
public:
    static IOSPush* GetInstance() { return getInstance(); }

    void addLocalPushData(Dictionary*) {}
    void removeLocalPushDataByTag(const std::string&) {}
    void removeAllLocalPushData() {}
};
