#pragma once

#include <set>
#include <string>
#include <vector>

#include "Classes/social/friends/Portraits.h"
#include "Classes/ui/List.h"
#include "Classes/ui/Popup.h"

// The guest book of a home. A child of its display, whose button goes once the book has been read.
class popupHomeMessageBoard : public Popup<popupHomeMessageBoard> {
public:
    static constexpr int kTag = 203;
    static constexpr Place kPlace{.tag = kTag, .dim = 0};

    bool init() override;
    void onEnter() override;
    void close() override;
    void refreshView(const std::vector<int>& userIds, const std::vector<std::string>& texts,
                     const std::vector<int>& times);
    void refreshmbTableOneCell(int /*userId*/) { messageTable_.refresh(); }  // that writer's profile has come

private:
    struct Entry {
        int writer;
        std::string text;
        int time;

        bool operator==(const Entry&) const = default;
    };
    void fillRow(Ui row, const Entry& entry);

    Portraits portraits_;
    List<Entry> messageTable_;
    Ui emptyTip_;
    std::set<int> profilesAskedFor_;
};
