#pragma once

#include <string>

#include "Classes/core/CSingleton.h"

namespace velthars::util {

// What Java knows of the device, asked anew each time. Without Java the texts are "android-none".
class DeviceUtil : public CSingleton<DeviceUtil> {
public:
    static void destroyInstance() { destoryInstance(); }
    void init() {}

    void vibrate() const;
    std::string getADID() const;  // the advertising id
    std::string getUDID() const;
    std::string getIDFV() const { return getUDID(); }
    std::string getGUDID() const;  // the advertising id where the player allows one, else the UDID
    std::string getDeviceName() const;
    std::string getDeviceNameOriginal() const { return getDeviceName(); }
    std::string getDeviceType() const;
    std::string getDeviceManufacturer() const;
    int getTimeZoneOffset() const;

    // Not on this platform.
    std::string getLocale() const { return ""; }
    std::string getCountryCode() const { return ""; }
    std::string getCountry() const { return ""; }
};

}  // namespace velthars::util
