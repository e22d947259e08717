#include "Classes/shop/suits/suitsShowLayer.h"

#include <algorithm>

#include "Classes/core/player/Changes.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/core/tables/XMLParser.h"
#include "Classes/core/tables/suitsXML.h"
#include "Classes/shop/draws/BackButton.h"
#include "Classes/shop/suits/CPanelClothTipInfo.h"
#include "Classes/ui/panels/CPanelManager.h"

namespace {

constexpr int kPriority = -1000;

suitsXML& suits() { return *suitsXML::getInstance(); }

}  // namespace

suitsShowLayer* suitsShowLayer::create(int suitId) {
    return suits().issuitsExist(suitId) ? make<suitsShowLayer>(suitId) : nullptr;
}

suitsShowLayer::suitsShowLayer(int suitId)
    : heroShowLayer(suits().getsuitsSexById(suitId), suits().getsuitsClothVecById(suitId), kPriority), suitId(suitId) {}

bool suitsShowLayer::init() {
    if (!heroShowLayer::init(0)) return false;
    setModal(true);
    Ui(getSn()).moveBy(-50, 30).scale(0.8f);
    addBoard();

    const std::vector<int> pieces = suits().getsuitsClothVecById(suitId);
    if (Ref<CPanelClothTipInfo> tip = CPanelClothTipInfo::getOrCreate()) {
        tip->removeFromParent();  // there is one of them, which another screen may have
        Ui(this).add(tip, {50, 20}).z(10).scale(1, 0.95f);
        tip->setNeedItems(pieces);
    }
    const float lower = std::max(0.f, -screenOffset() / 2);  // as the feet on a tall screen
    Ui plate = Ui(this).addSprite("ui/commonUI/commonUI_txtBG2.png", {200, 180 - lower}).z(10);
    Ui owned = plate.addLabel("", 25, plate.middle()).font("simhei").stroke(1);
    auto showOwned = [=] {
        const auto count = std::ranges::count_if(pieces, [](int id) { return me().haveItem(id); });
        owned.text(text("suitsShowLayer_suitsHave", count, pieces.size()));
    };
    showOwned();
    listen(this, kPlayerChanged, showOwned);
    return true;
}

void suitsShowLayer::addBoard() {
    const float height = 1050 - 2 * screenOffset();
    Ui board = Ui(this).addFrame("ui/commonUI/commonUI_squareBG3.png", {642, height}, {0, screenOffset()});
    board.anchor(0, 0).z(-5);
    Ui back = board.addButton(kBackPicture, {50, height + 41}).z(1).tag(333333);
    back.onTap(method(this, &suitsShowLayer::BtnBack));

    const Point middle(320, height - back.middle().y + 25);
    Ui title = board.addLabel(suits().getsuitsNameById(suitId), 35, middle).stroke(3).z(100);
    const Point beside(title.middle().x + 15, 0);
    board.addSprite("ui/commonUI/commonUI_titleStarLOGO1.png", middle - beside).flip(true).z(100);
    board.addSprite("ui/commonUI/commonUI_titleStarLOGO1.png", middle + beside).z(100);
    board.addSprite("ui/chatfrdUI/chatUI_thisALine.png", middle - Point(0, 20)).z(10);
}

void suitsShowLayer::BtnBack() {
    CPanelManager::getInstancePtr()->destory(CPanelClothTipInfo::kName);
    removeFromParent();
}
