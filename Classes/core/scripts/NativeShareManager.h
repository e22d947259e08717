#pragma once

#include <string>

#include "engine/base/Values.h"
#include "engine/script/ScriptEngine.h"

// The scripts' way to social networks. This build has none: every request is taken and leads to nothing, and no handler
// is ever called.
class NativeShareManager {
public:
    static void lazyInit() {}
    static void setHandler(const std::string& /*name*/, ScriptFunction /*handler*/) {}
    static int getHandler(const std::string& /*name*/) { return 0; }
    static void resetHandler(const std::string& /*name*/) {}
    static void registerSDK(const std::string& /*name*/, Dictionary* /*settings*/) {}

    static void authorize(int /*platform*/, ScriptFunction /*handler*/) {}
    static void cancelAuthorize(int /*platform*/) {}
    static bool isAuthorizedValid(int /*platform*/) { return false; }
    static Dictionary* getAuthInfo(int /*platform*/) { return nullptr; }
    static bool isClientValid(int /*platform*/) { return false; }
    static void getUserInfo(int /*platform*/, ScriptFunction /*handler*/) {}

    static void shareContent(int /*platform*/, Dictionary* /*content*/, ScriptFunction /*handler*/) {}
    static void oneKeyShareContent(Array* /*platforms*/, Dictionary* /*content*/, ScriptFunction /*handler*/) {}
    static void oneKeyShareContent(int /*platform*/, Dictionary* /*content*/, ScriptFunction /*handler*/) {}
    static void showEditView(int /*platform*/, Dictionary* /*content*/, ScriptFunction /*handler*/) {}
    static void showMenuView(Array* /*platforms*/, Dictionary* /*content*/, int /*x*/, int /*y*/, int /*handler*/) {}
    static void shareWithConfigurationFile(const std::string& /*file*/, int /*platform*/, Dictionary* /*content*/,
                                           ScriptFunction /*handler*/) {}

    static void getFriendList(int /*platform*/, int /*count*/, int /*page*/, ScriptFunction /*handler*/) {}
    static void addFriend(int /*platform*/, const std::string& /*account*/, ScriptFunction /*handler*/) {}
    static void toast(const std::string& /*text*/) {}
    static void saveImageToAlbum(const std::string& /*path*/, ScriptFunction /*handler*/) {}
    static void saveImageToAlbumResult(bool /*result*/) {}

    // For scripts, which build the contents of their requests with it.
    static void setObject(Dictionary* dictionary, Object* object, const std::string& key) {
        if (dictionary && object) dictionary->set(key, object);
    }
};
