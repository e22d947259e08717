#include "Classes/social/profiles/titleChangeNew.h"

#include "Classes/core/player/MyTools.h"
#include "Classes/core/util/Text.h"
#include "Classes/room/people/SmallFigure.h"
#include "Classes/social/profiles/titleManager.h"
#include "engine/anim/Armature.h"

namespace {
constexpr Tags kStand{202}, kDescription{301};
constexpr int kPreview = 33334, kLineBytes = 24;
}  // namespace

bool titleChangeNew::init() {
    if (!build("changeTitleNode")) return false;
    list_ = {root_[kFrame],
             Rect({20, 20}, root_[kFrame].size() + Size(-40, -60)),
             {.layout = "myIDCardNodeSet", .size = {0, 80}, .at = Point(50, 40)},
             method(this, &titleChangeNew::fillRow)};
    refreshLayer();
    showFigure();
    describe(selected_);
    return true;
}

void titleChangeNew::refreshLayer() { list_.update(titleManager::getInstance()->getTitleId()); }

void titleChangeNew::fillRow(Ui item, int id) {
    const auto* titles = titleManager::getInstance();
    Ui face = fillItem(item, id);
    if (id == titleManager::kNoTitle)
        face.picture("picture/titleinfo/detailsUI_bushiyong.png");
    else
        face.picture(titles->getTitlePicture(id)).gray(titles->isTitleTimeOut(id));
}

void titleChangeNew::showFigure() {
    auto* figure = Armature::create(SmallFigure::kFront);
    if (!figure) return;
    Ui standing = root_[kStand].add(figure, root_[kStand].middle()).z(100);
    figure->play("huxi", -1, -1, 1);
    SmallFigure::dress(figure, me().bag.worn);
    const auto* titles = titleManager::getInstance();
    const std::string worn =
        titles->isTitleSpriteExist(selected_) ? titles->getTitlePicture(selected_) : titleManager::kNoPicture;
    const float overHead = std::max(140.f, figure->getBoundingBox().top() - standing.position().y);
    preview_ = standing.addSprite(worn, {0, overHead}).anchor(0.5f, 0).z(1000).tag(kPreview);
}

void titleChangeNew::describe(int id) {
    root_[kDescription].text(
        splitStringWithLineLength(titleManager::getInstance()->getTitleDescriById(id), kLineBytes));
}

void titleChangeNew::BtnSelect(int id) {
    Chooser::BtnSelect(id);
    const auto* titles = titleManager::getInstance();
    if (!titles->isTitleSpriteExist(id)) return;
    preview_.picture(titles->getTitlePicture(id)).anchor(0.5f, 0);
    describe(id);
}
