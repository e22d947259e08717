#include "demo/server/PublisherServer.h"

#include "engine/io/Settings.h"

PublisherServer::PublisherServer() {
    serveBy(kEntrance, [page = url("/account")](const Request& request) {
        bool known = request.path.find("&access_token=demotoken&") != std::string::npos;
        return Answer{.body = std::string(R"({"result":")") + (known ? "verified" : "guest") +
                              R"(","action":"none","uid":7,"access_token":"demotoken","ingameurl":")" + page + "\"}"};
    });
    serve(kCrossSell, Answer{.body = R"({"status":0})"});
    for (const char* path : {kTracking, kBadgeReset, kDeviceToken}) serve(path, Answer{.body = "OK"});
    serve("/", Answer{.body = "快来一起换装吧！"});
}

void PublisherServer::tellSettings() const {
    Settings& settings = Settings::get();
    settings.set("kit.account", url("/v1"));
    settings.set("kit.tracking", url(kTracking));
    settings.set("kit.crossSell", url(kCrossSell));
    settings.set("kit.badgeReset", url(kBadgeReset));
    settings.set("kit.deviceToken", url(kDeviceToken));
    settings.set("kit.promoText", url(""));
}

std::vector<std::string> PublisherServer::bodiesAt(const std::string& path) const {
    std::vector<std::string> bodies;
    for (const auto& request : requests())
        if (request.path == path) bodies.push_back(request.body);
    return bodies;
}
