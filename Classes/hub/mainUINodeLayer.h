#pragma once

#include <vector>

#include "Classes/ui/Ui.h"
#include "engine/scene/Layer.h"

// The hub's button for friends and mail: folds out a short row of entries and carries a red dot while one of them has
// news. Only one of the hub's menus is open at a time.
class mainUINodeLayer : public Layer {
public:
    static constexpr int kTag = 402;  // in the hub

    static mainUINodeLayer* create() { return make<mainUINodeLayer>(); }
    static mainUINodeLayer* getmainUINodeLayer();  // the hub's, or null
    bool init() override;

    // Of the hub's; nothing happens elsewhere. The dots also follow the events for friends and mail.
    static void sta_refreshFriend();
    static void sta_refreshMail();
    static void sta_refreshCommonRank();
    static void sta_fold();

private:
    enum Entry : int { Friend, Mail, Rank, EntryCount };

    Ui dot(int entry) const;
    void refresh(Entry entry, int count);
    void refreshFriend();
    void refreshMail();
    void BtnMain();
    void BtnFriend(Node* sender);
    void BtnMail();
    void BtnCommonRank();

    Ui root_;
    std::vector<Node*> entries_;
    std::vector<Point> unfolded_;
    bool isFolded_ = true, isBusy_ = false;
};
