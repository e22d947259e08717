#include "Classes/core/player/commonDataManager.h"
#include "Classes/core/util/Bits.h"
#include "Classes/core/util/Clock.h"
#include "Classes/core/util/Random.h"
#include "engine/base/Values.h"
#include "engine/script/Binder.h"

#define CONSTANT(name) constant(#name, name)

BIND(core) {
    module.type<commonDataManager>("commonDataManager", base<Object>)
        .constructor<>()
        .function<&commonDataManager::getInstance>("getInstance")
        .method<&commonDataManager::setCommonData>("setCommonData")
        .method<&commonDataManager::getCommonDataValue>("getCommonDataValue")
        .method<&commonDataManager::hasCommonData>("hasCommonData")
        .method<&commonDataManager::setPowerValue>("setPowerValue")
        .method<&commonDataManager::commonHasReadFinished>("commonHasReadFinished")
        .method<&commonDataManager::getCommonDataType>("getCommonDataType")
        .method<&commonDataManager::cleanAllData>("cleanAllData")
        // The server sends common data by itself; these ask for nothing.
        .method<[](commonDataManager&, const std::vector<int>&, COMMONDATA_TYPE) {}>("sendCommonDataKeyToServer")
        .method<[](commonDataManager&, const Array*, COMMONDATA_TYPE) {}>("sendCommonDataKeyToServerWithArray");

    module.CONSTANT(COMMON_DATA_FROM_SERVER)
        .CONSTANT(COMMON_DATA_BIG_GATE_INFO)
        .CONSTANT(COMMON_DATA_MISSION_OPEN)
        .CONSTANT(COMMON_DATA_SHOP)
        .CONSTANT(COMMON_DATA_DAILY_MISSION)
        .CONSTANT(COMMON_DATA_ACHIEVE)
        .CONSTANT(COMMON_DATA_VIP)
        .CONSTANT(COMMON_DATA_HANDBOOK)
        .CONSTANT(COMMON_DATA_CP)
        .CONSTANT(COMMON_DATA_NOVICEGUIDR)
        .CONSTANT(COMMON_DATA_CP_DAILY_MISSION)
        .CONSTANT(COMMON_DATA_GUM)
        .CONSTANT(COMMON_DATA_WORLD)
        .CONSTANT(COMMON_DATA_TINGYUAN)
        .CONSTANT(COMMON_DATA_SIGN)
        .CONSTANT(COMMON_DATA_SIGN_REFRESH)
        .CONSTANT(COMMON_DATA_DAILY_POWER)
        .CONSTANT(COMMON_DATA_DAILY_POWER_RED)
        .CONSTANT(COMMON_DATA_TODAY_DIG_POINT)
        .CONSTANT(TYPE_COMMONDATA_GET_TASK)
        .CONSTANT(TYPE_COMMONDATA_GET_ACHIEVEMENT)
        .CONSTANT(TYPE_COMMONDATA_GET_COLLECTION)
        .CONSTANT(TYPE_COMMONDATA_GET_SHOP)
        .CONSTANT(TYPE_COMMONDATA_GET_GATE)
        .CONSTANT(TYPE_COMMONDATA_GET_MAX);

    module.function<&time_get_current_time_long>("time_get_current_time_long")
        .function<&time_get_current_time_with_server_long>("time_get_current_time_with_server_long")
        .function<&time_get_current_time_sec>("time_get_current_time_sec")
        .function<&get_days_by_long>("get_days_by_long")
        .function<&time_to_h_m_s>("time_to_h_m_s")
        .function<&has_bit>("has_bit")
        .function<&_bit_and>("_bit_and")
        .function<&_bit_or>("_bit_or")
        .function<&set_bit_true>("set_bit_true")
        .function<&set_bit_false>("set_bit_false")
        .function<[](int low, int high) { return get_random_num(low, high); }>("get_random_num")
        .function<[](int n) { return get_random_num(n); }>("get_random_num");
}
