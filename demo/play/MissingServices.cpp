// Where a device would turn to a service that the demo lacks, the player hears so. Such a button, or the menu that
// holds several, says in its layout which one it is: name="lacks:分享".
#include <limits>

#include "Classes/core/CSingleton.h"
#include "Classes/ui/tipS.h"
#include "demo/play/Sight.h"
#include "engine/scene/Director.h"
#include "engine/script/Binder.h"
#include "engine/ui/Control.h"
#include "engine/ui/Menu.h"

namespace {

constexpr std::string_view kMark = "lacks:";

bool isPressed(const Node* node) {
    if (auto* item = dynamic_cast<const MenuItem*>(node)) return item->isSelected();
    auto* control = dynamic_cast<const Control*>(node);
    return control && control->isPressed();
}

// Hears of every touch first, and takes none away.
class MissingServices : public TouchDelegate, public CSingleton<MissingServices> {
public:
    static void watch() { director().getTouchDispatcher().addTargeted(getInstance(), 0, false); }

    int getTouchOrder() const override { return std::numeric_limits<int>::max(); }
    bool ccTouchBegan(Touch*) override { return true; }
    void ccTouchCancelled(Touch*) override {}
    void ccTouchEnded(Touch* touch) override {
        for (const Node* control : sight::controls()) {
            if (!isPressed(control) || !control->contains(touch)) continue;
            for (const Node* node : {control, static_cast<const Node*>(control->getParent())}) {
                if (!node->getNodeName().starts_with(kMark)) continue;
                tipS::create("演示中没有" + node->getNodeName().substr(kMark.size()) + "服务");
                return;
            }
        }
    }
};

}  // namespace

BIND(demo) { module.function<&MissingServices::watch>("tellOfMissingServices"); }
