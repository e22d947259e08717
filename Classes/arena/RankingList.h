#pragma once

#include <string>
#include <vector>

#include "Classes/ui/List.h"
#include "Classes/ui/Popup.h"

class heroShowLayer;

enum RANKINGLIST_TYPE : int { RANKINGLIST_COMMON = 2 };

// The rankings, one a tab. The chosen player stands beside the list, and their clothes can be looked through.
class RankingList : public Popup<RankingList> {
public:
    static constexpr int kTag = 121;
    static constexpr Place kPlace{.tag = kTag, .dim = 0, .stacks = true, .priority = -512};

    explicit RankingList(int /*RANKINGLIST_TYPE*/) {}
    int getKind() const { return kind_; }  // of the ranking that is chosen
    void netCallBack(const std::vector<int>& ranks, const std::vector<int>& sexes,
                     const std::vector<std::string>& nicks, const std::vector<int>& scores,
                     const std::vector<std::vector<int>>& outfits, const std::vector<int>& totalDiamonds, int ownScore,
                     int ownRank, int ownTotalRank);

    void showSpineClothes(const std::vector<int>& outfit) { showOutfit(1, outfit); }   // on a girl
    void showSpine1Clothes(const std::vector<int>& outfit) { showOutfit(0, outfit); }  // on a boy
    void setCTableVisible(bool visible) { ranking_.show(visible); }
    void setClothTableVisible(bool visible) { wardrobe_.show(visible); }

    bool init() override;
    void onExit() override;
    bool ccTouchBegan(Touch* touch) override;

private:
    struct Tab {
        int kind;
        std::string name;
    };
    struct Entry {
        int rank = 0, sex = 0, score = 0, totalDiamonds = 0;
        std::string nick;
        std::vector<int> outfit;
    };

    void addTopBar();
    void addOwnCard();
    void createCTable();
    void createClothTable();
    void createTitleTable();
    void addArrows(const ListBase& list, const Ui& parent, const Rect& area);
    void fillRow(Ui cell, int index);
    void fillCloth(Ui row, int itemId);
    void fillTab(Ui cell, const Tab& tab, int index);

    void chooseTab(const Tab& tab);
    void chooseRow(int index);
    void refreshTable(int kind);
    void showRows(std::size_t count);
    void showEntry(const Entry& entry);
    void showOutfit(int sex, const std::vector<int>& outfit);
    void resetShow();
    void setMyRankRange(int rank, int total);
    void setMyScoreValue(int score);
    const char* getSocreString() const;
    void showDetail();
    void turnToClothes(bool clothes);  // or back to the ranking
    void backToTheGame();

    Ui ranking_, wardrobe_, ownCard_, ownScore_, ownRank_, search_, theme_, themeName_;
    Weak<heroShowLayer> figure_;
    List<Tab> tabs_;
    List<int> rows_;  // indexes of entries; in the list of themes, of tabs
    List<int> clothes_;
    std::vector<Entry> entries_;
    int kind_ = 0, chosenTab_ = 0, chosenRow_ = -1;
};
