#pragma once

#include <string>
#include <vector>

#include "demo/server/HttpServer.h"

// The publisher's six services on loopback. It lets everybody in as a guest and knows that guest again by the token.
// What it serves can be overridden path by path.
class PublisherServer : public HttpServer {
public:
    static constexpr const char* kEntrance = "/v1/demokey/entrance";  // with the key of the demo's sdkConfig.json
    static constexpr const char* kTracking = "/trk/rest.php";
    static constexpr const char* kCrossSell = "/prompt.php";
    static constexpr const char* kBadgeReset = "/reset_badge.php";
    static constexpr const char* kDeviceToken = "/android_device_token.php";

    PublisherServer();

    void tellSettings() const;                                         // makes these the kit's addresses
    std::vector<std::string> bodiesAt(const std::string& path) const;  // of the requests until now
};
