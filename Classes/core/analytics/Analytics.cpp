#include "Classes/core/analytics/Analytics.h"

static Analytics* installed = nullptr;

Analytics& analytics() {
    static Analytics none;
    return installed ? *installed : none;
}

void setAnalytics(Analytics* service) { installed = service; }
