#include "Classes/fitting/photo/FigurePictures.h"

#include "Classes/core/player/clothesItemDetail.h"
#include "engine/base/Format.h"

constexpr const char* kGirl[] = {"713",
                                 "30103",
                                 "body",
                                 "empty",
                                 "head",
                                 "head1",
                                 "homedress-207",
                                 "homedress-1107",
                                 "homedress-41101",
                                 "l_arm",
                                 "l_ears",
                                 "l_leg",
                                 "lf_arm",
                                 "lf_leg",
                                 "meimao",
                                 "r_arm",
                                 "r_ears",
                                 "r_leg",
                                 "rf_arm",
                                 "rf_leg",
                                 "shadowDown",
                                 "shentibf",
                                 "yao",
                                 "yaobeifen"};
constexpr const char* kBoy[] = {"1_lf_arm",         "2_l_arm",  "3_head-1", "4_body",         "5_crotch",
                                "6_l_leg",          "7_lf_leg", "8_r_leg",  "9_rf_leg",       "10_rf_arm",
                                "11_r_arm",         "n713",     "n30103",   "nhomedress-207", "nhomedress-1107",
                                "nhomedress-41101", "nl_ears",  "nr_ears"};
constexpr const char* kBoyFromGirl[] = {"empty", "shadowDown"};

constexpr std::string_view kGirlFolder = "character/fernkinnv/", kBoyFolder = "character/fernkinnan/";

std::vector<std::string> figurePictures(int sex, const std::vector<Ref<clothesItemDetail>>& clothes) {
    std::vector<std::string> pictures;
    std::string folder(sex >= 1 ? kGirlFolder : kBoyFolder);
    if (sex >= 1) {
        for (const char* name : kGirl) pictures.push_back(folder + name);
    } else {
        for (const char* name : kBoy) pictures.push_back(folder + name);
        for (const char* name : kBoyFromGirl) pictures.push_back(std::string(kGirlFolder) + name);
    }
    for (const auto& cloth : clothes) {
        if (!cloth->isInUse) continue;
        for (const auto& slot : cloth->spineClothesPositions)
            pictures.push_back(format("%s%d-%s", folder, cloth->itemID, slot));
    }
    return pictures;
}
