#pragma once

#include <gmock/gmock.h>

#include "Classes/sdk/kit/Bridges.h"
#include "Classes/sdk/kit/SDK.h"
#include "Classes/sdk/util/Json.h"
#include "demo/server/PublisherServer.h"
#include "engine/base/Format.h"
#include "engine/base/NotificationCenter.h"
#include "engine/io/Files.h"
#include "engine/io/UserDefaults.h"
#include "tests/fixtures/Screen.h"

// Stands in for both services behind bridges, and notes what they are told.
struct RecordingBridges : velthars::AdjustBridge, velthars::HelpshiftBridge {
    void start(const Config& config) override {
        calls.push_back(format("start %s production:%d suppress:%d level:%d", config.appToken,
                               config.environment == Environment::Production, config.allowSuppressLogLevel,
                               config.logLevel));
    }
    void trackEvent(const std::string& token) override { calls.push_back("track " + token); }
    void showFaq() override { calls.emplace_back("faq"); }
    void showConversation(Dictionary* configuration) override {
        calls.push_back("conversation " + velthars::mapToJson(configuration, 0));
    }
    std::vector<std::string> calls;
};

// The publisher's services on loopback, and a kit that has not been started yet.
template <class Base>
class KitOn : public Base {
protected:
    using SDK = velthars::SDK;
    using Answer = HttpServer::Answer;

    void SetUp() override {
        Base::SetUp();
        services.tellSettings();
        velthars::setAdjustBridge(&bridges);
        velthars::setHelpshiftBridge(&bridges);
    }
    void TearDown() override {
        SDK::End();
        velthars::setAdjustBridge(nullptr);
        velthars::setHelpshiftBridge(nullptr);
        Base::TearDown();
    }

    std::string writeConfig(const std::string& json) {
        std::string path = this->device.folder + "config.json";
        Files::get().write(path, json);
        return path;
    }
    // Plays until so many requests have reached a path.
    std::vector<std::string> awaitBodies(const char* path, std::size_t count) {
        this->playUntil([&] { return services.bodiesAt(path).size() >= count; });
        return services.bodiesAt(path);
    }

    // As the system hands an address to the app, while a page of the kit's is open or without one.
    static void openUrl(const std::string& url, bool pageIsOpen = true) {
        UserDefaults::get().setBool("Key_PageOpen", pageIsOpen);
        NotificationCenter::get().post(velthars::kOpenUrlNotification, String::create(url));
    }

    PublisherServer services;
    RecordingBridges bridges;
};
