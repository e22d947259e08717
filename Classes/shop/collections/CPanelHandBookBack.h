#pragma once

#include <map>

#include "Classes/shop/collections/CollectionPanels.h"

// One kind of achievements or collections in the frame: its picture and name, how far it is, and a red point.
class CPanelItemTag : public CPanelBase {
public:
    static constexpr const char *kName = "PanelItemTag", *kLayout = "handBookNode.ccbi";

    CPanelItemTag() : CPanelBase(kName) {}
    void buildControls() override;

    void setPicTexture(const std::string& path);
    void setNameTex(const std::string& path);
    void showTitleBack(int collectionStyle);
    void refreshRedShow(bool shown);
    void setAchieveProgress(int percent);

private:
    Ui percent_;
};

// The frame with a page of achievements and a page of collections. A tap on a kind fetches its values; the list or the
// book opens when they have come.
class CPanelHandBookBack : public CoveringPanel {
public:
    static constexpr const char *kName = "PanelHandBookBack", *kLayout = "handBook.ccbi";
    enum SelType { kAchievements = 1, kCollections = 3 };
    using BookType = int;

    CPanelHandBookBack() : CoveringPanel(kName, -801) {}
    void buildControls() override;
    void adjustScreen() override;

    void selAchievePage();
    void selBookPage();
    void reflashRedPoint(int which);  // 0: of the achievements
    void reflashProgress();           // of the page that is shown
    void refreshAchieveListRed();
    void refreshHandBookListRed();

private:
    void createSelPage();
    void refresh();  // by what the player has now
    void onSelPage(Node* tab);
    void btnAchieveClick() { selAchievePage(); }
    void btnBookClick() { selBookPage(); }
    void showPage(SelType page);
    void onBookTypeSelect(BookType bookType);
    void addAchieveTag(int kind, const std::string& picture, const std::string& namePicture, SelType type);
    void setAchievePoint(int points);
    void setAchievePrecent(int percent);
    void setBookHandPrecent(int percent);
    void onAchieveSelect(int position);
    void onBookSelect(int position);
    void btnClose();

    std::map<int, Weak<CPanelItemTag>> achieveTags_, bookTags_;  // by kind
    SelType page_ = kAchievements;
    BookType bookType_ = 1;
};
