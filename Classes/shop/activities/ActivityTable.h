#pragma once

#include <string>
#include <vector>

#include "Classes/ui/List.h"
#include "Classes/ui/Popup.h"

struct _activityData {
    int ID = 0;
    int Type = 0;
    bool red = false;
    std::string bgPic, typePic;
    std::string Click;  // the activity's name
    std::string Clicktable;
};

// The activities of "table/aclist.xml", a picture each.
class ActivityTable : public Popup<ActivityTable> {
public:
    static constexpr Place kPlace{.tag = 1310};

    explicit ActivityTable(int touchPriority);
    bool init() override;
    void initTableview();  // anew, with the red points as they are now

private:
    void updateActivityTableRed();

    std::vector<_activityData> activityMap;
    List<_activityData> list_;
};
