#include "Classes/core/LogoutSteps.h"
#include "Classes/core/player/PlayerFields.h"

namespace {

// Another player's profile, as one script leaves it for the next.
struct ScriptsProfile {
    int account = 0, sex = 0, exp = 0;
    std::string name, description;
    Outfit clothes;
};

UntilLogout<ScriptsProfile> left;
ScriptsProfile& profile() { return *left; }
Outfit& clothes(MyTools&) { return profile().clothes; }

}  // namespace

BIND(social) {
    auto player = module.type<MyTools>("MyTools", base<Object>);
    bindField<profile, &ScriptsProfile::account>(player, "sc_playerInfo_account");
    bindField<profile, &ScriptsProfile::sex>(player, "sc_playerInfo_sex");
    bindField<profile, &ScriptsProfile::exp>(player, "sc_playerInfo_Exp");
    bindField<profile, &ScriptsProfile::name>(player, "sc_playerInfo_Name");
    bindField<profile, &ScriptsProfile::description>(player, "sc_playerInfo_Descirbe");
    bindColumn<clothes, &ClothCopy::uid>(player, "sc_playerInfo_uid_arr");
    bindColumn<clothes, &ClothCopy::itemId>(player, "sc_playerInfo_id_arr");
    bindColumn<clothes, &ClothCopy::state>(player, "sc_playerInfo_state_arr");
}
