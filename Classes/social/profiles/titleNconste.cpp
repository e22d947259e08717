#include "Classes/social/profiles/titleNconste.h"

#include "Classes/social/profiles/ProfileParts.h"
#include "Classes/social/profiles/playerInfoDat.h"
#include "Classes/social/profiles/titleManager.h"

namespace {
constexpr Tags kNickForm{1200}, kHeader{1100, 3, 1};
}

bool titleNconste::init() {
    if (!build("myIDCardNode")) return false;
    root_[kNickForm].hide();
    if (mode() == kSigns) root_[kHeader].picture("ui/detailsUI/detailsUI_choseZodiacTXT.png");
    const auto [width, height] = root_[kFrame].size();
    list_ = {root_[kFrame],
             Rect({(width - 500) / 2 - 5, (height - 280) / 2 - 10}, {500, 280}),
             {.layout = "myIDCardNodeSet", .size = {250, 70}, .columns = 2, .at = Point(50, 35)},
             method(this, &titleNconste::fillRow)};
    refreshLayer();
    return true;
}

void titleNconste::refreshLayer() {
    list_.update(mode() == kSigns ? allSigns() : titleManager::getInstance()->getExistTitleId());
}

void titleNconste::fillRow(Ui item, int id) {
    Ui face = fillItem(item, id);
    if (mode() == kSigns)
        face.text(playerInfoDat::getInstance()->get_Constellation(id));
    else
        face.picture(titleManager::getInstance()->getTitlePicture(id));
}
