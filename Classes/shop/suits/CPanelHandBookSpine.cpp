#include "Classes/shop/suits/CPanelHandBookSpine.h"

#include "Classes/avatar/figure/heroShowLayer.h"
#include "Classes/core/scripts/NativeInputManager.h"
#include "Classes/ui/nodes/CPopUIManager.h"
#include "Classes/ui/panels/CPanelManager.h"
#include "engine/scene/Director.h"

namespace {

constexpr int kPriority = -878;
constexpr Tags kClose{1000, 1001}, kHolder{1000, 1002}, kFrames[]{{1000, 1003}, {1000, 1004}, {1000, 1005}};

const bool known = registerPanel<CPanelHandBookSpine>(CPanelHandBookSpine::kName);

bool isThreeByFour() {
    const Size screen = director().getVisibleSize();
    return std::abs(screen.width / screen.height - 0.75f) < 0.001f;
}

}  // namespace

CPanelHandBookSpine::CPanelHandBookSpine() : CPanelBase(kName) {
    setPopPanel(true, CPopUIManager::getInstancePtr()->priorityForNext(kPriority));
}

void CPanelHandBookSpine::buildControls() {
    NativeInputManager::setTouchLayer(this, "popWindow");
    ui()[kClose].onTap(method(this, &CPanelHandBookSpine::btnClose));
}

void CPanelHandBookSpine::adjustOffset() {
    const int extra = getYOffset();
    ui().moveBy(0, extra / 2);
    ui()[kHolder].moveBy(0, -extra);
    for (const Tags& frame : kFrames) ui()[frame].growBy(0, extra);
}

void CPanelHandBookSpine::showSuit(const std::vector<int>& items, int sex) {
    const bool boy = sex == 0;
    Ui& shown = boy ? boy_ : girl_;
    if (!shown) shown = ui()[kHolder].add(heroShowLayer::create(sex));
    auto* figure = shown.as<heroShowLayer>();
    if (!figure) return;
    boy_.show(boy);
    girl_.show(!boy);
    figure->setHeroShowLayerTouchFlag(false);
    figure->setClothState(items, true);
    const float lower = !boy ? 0 : isThreeByFour() ? 57 : 7;
    Ui(figure->getSn()).at(ui()[kHolder].middle() - Point(0, lower));
}
