#include "Classes/ui/Looks.h"

#include "Classes/ui/CommonUtils.h"
#include "engine/scene/Director.h"

namespace {

Rect visibleArea() { return {director().getVisibleOrigin(), director().getVisibleSize()}; }

}  // namespace

float screenOffset() { return CommonUtils::getScreenOffsetY(); }
Point screenMiddle() { return visibleArea().middle(); }
float screenTop() { return visibleArea().top(); }
float screenBottom() { return visibleArea().bottom(); }
