// An update brings other tables while the game runs. Whoever keeps one has to let go of it.
#include "Classes/HomeScene/courtyard/CFlowerHouseProxy.h"
#include "Classes/HomeScene/courtyard/SeedManager.h"
#include "Classes/core/LoadedContent.h"
#include "Classes/core/player/UnLockManager.h"
#include "Classes/core/player/commonDataManager.h"
#include "Classes/core/tables/SuitsSounds.h"
#include "Classes/core/tables/styleManager.h"
#include "Classes/core/tables/suitsXML.h"
#include "Classes/navigation/CShopEnterProxy.h"
#include "Classes/shop/activities/ActivityManager.h"
#include "Classes/shop/collections/CAchieveProxy.h"
#include "Classes/shop/draws/Gashapon.h"
#include "Classes/social/profiles/titleManager.h"
#include "Classes/town/maps/PublicMapManager.h"
#include "Classes/town/npcs/NPCManager.h"
#include "engine/io/Files.h"
#include "tests/fixtures/Stage.h"
#include "tools/PackageWriter.h"

namespace {

// Each asks a feature for a value that its table has; the update puts a 1 before it.
const struct {
    const char *table, *value;
    std::string (*ask)();
} kKeepers[] = {
    {"achievement.xml", "购物达人",
     [] { return CAchieveProxy::getInstance()->getAchieveInfoByID(71'001'001)->desTitle; }},
    {"common_data_cli.xml", "80000215",
     [] { return std::to_string(commonDataManager::getInstance()->getKeyFromMacro("PHONE_BOUND")); }},
    {"courtyard.xml", "雏菊", [] { return SeedManager::getInstance()->getSeedName(1); }},
    {"flower_house.xml", "郁金香", [] { return CFlowerHouseProxy::getInstance()->getInfoById(2)->Name; }},
    {"flower_shop.xml", "玫瑰花园", [] { return CShopEnterProxy::getInstance()->getClothName(); }},
    {"gashapon.xml", "金币扭蛋", [] { return Gashapon::getInstance()->getGashaponByID(1)->name; }},
    {"map.xml", "书香广场", [] { return PublicMapManager::getInstance()->getMapDes(1); }},
    {"npcs.xml", "小满", [] { return npcs().get_npc_name_by_id(11); }},
    {"pay_activity.xml", "680", [] { return std::to_string(ActivityManager::getInstance()->getmthLimitVec().at(2)); }},
    {"style.xml", "校园", [] { return styleManager::getInstance()->getStyleName(1); }},
    {"suits.xml", "少年船长", [] { return suitsXML::getInstance()->getsuitsNameById(2); }},
    {"suitsSound.xml", "taozhuang", [] { return SuitsSounds::getInstance()->getSuitAction(1); }},
    {"titleinfo.xml", "勤劳之星", [] { return titleManager::getInstance()->getTitleNameById(2); }},
    {"unlock.xml", "竞技场", [] { return UnLockManager::getInstance()->getUnLockInfo("UnLock_Arena")->description; }},
};

std::string changed(std::string table, const std::string& value) {
    const std::string attribute = "\"" + value + "\"";
    for (std::size_t at = 0; (at = table.find(attribute, at)) != std::string::npos; at += attribute.size())
        table.insert(at + 1, "1");
    return table;
}

}  // namespace

TEST_F(Stage, AfterAnUpdateEveryFeatureHasTheNewTables) {
    PackageWriter update;
    for (const auto& [table, value, ask] : kKeepers) {
        EXPECT_EQ(ask(), value) << table;
        update.add(std::string("table/") + table,
                   changed(Files::get().getFileContent(std::string("table/") + table), value));
    }
    const std::string path = device.folder + "update.zpk";
    ASSERT_TRUE(Files::get().write(path, update.finish()) && Files::get().addExplorer(path, false));
    me().delSingles();
    forgetContent();
    login();
    for (const auto& [table, value, ask] : kKeepers) EXPECT_EQ(ask(), "1" + std::string(value)) << table;
}
