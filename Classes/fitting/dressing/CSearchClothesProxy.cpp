#include "Classes/fitting/dressing/CSearchClothesProxy.h"

#include <algorithm>
#include <map>

#include "Classes/core/tables/ItemXMLManager.h"
#include "Classes/core/util/Text.h"
#include "Classes/fitting/dressing/FittingRoomScene.h"
#include "Classes/fitting/workshop/backPackLayer.h"
#include "Classes/ui/CommonUtils.h"
#include "Classes/ui/panels/CPanelBase.h"
#include "Classes/ui/panels/CPanelManager.h"

std::vector<int> toggleStyle(std::vector<int> chosen, int code) {
    if (std::erase(chosen, code) > 0) return chosen;
    std::erase_if(chosen, [=](int other) { return (other - 1) / 2 == (code - 1) / 2; });
    if (chosen.size() >= 2) chosen = {chosen[1]};
    chosen.push_back(code);
    return chosen;
}

void CSearchClothesProxy::openUI(Node* parent) {
    if (!parent) return;
    auto* panel = CPanelManager::getInstancePtr()->getOrCreateFromFile("PanelShearchClothes", "searchUI.ccbi");
    if (!panel || panel->getParent()) return;
    cleanSearchResult();
    panel->setPopPanel(true, -612);
    panel->addToParent(parent);
}

void CSearchClothesProxy::showStyles(const Ui& first, const Ui& second) const {
    for (std::size_t i = 0; const Ui& badge : {first, second}) {
        badge.show(i < styles_.size());
        if (i < styles_.size()) badge.picture(CommonUtils::getSearchStyleName(styles_[i]));
        ++i;
    }
}

void CSearchClothesProxy::resetClothArray() {
    if (auto* room = FittingRoomScene::getFittingRoomScene())
        searched_ = room->searchedClothes();
    else if (auto* backpack = backPackLayer::getBackPackLayer())
        searched_ = backpack->getClothArray();
    else
        searched_.clear();
}

void CSearchClothesProxy::cleanSearchResult() {
    result_.clear();
    name_.reset();
}

const Clothes& CSearchClothesProxy::beginSearch() {
    cleanSearchResult();
    resetClothArray();
    return searched_;
}

int CSearchClothesProxy::searchByName(const std::string& text) {
    const Clothes& clothes = beginSearch();
    name_ = text;
    for (const auto& cloth : clothes)
        if (cloth->itemName.find(text) != std::string::npos) result_.push_back(cloth->itemID);
    return static_cast<int>(clothes.size());
}

int CSearchClothesProxy::searchByStyle(int code) {
    const Clothes& clothes = beginSearch();
    for (const auto& cloth : clothes) {
        const int label = (code - 1) / 2;
        if (code >= 1 && label < std::ssize(cloth->labels) && styleCode(label, cloth->labels[label]) == code)
            result_.push_back(cloth->itemID);
    }
    return static_cast<int>(clothes.size());
}

void CSearchClothesProxy::searchByStyles(std::vector<int> codes) {
    styles_ = std::move(codes);
    std::map<int, int> matches;  // by item id
    std::string report;          // one entry: a line each would cost a large wardrobe several frames
    for (const auto& cloth : beginSearch()) {
        const strCloth* row = ItemXMLManager::getInstance()->getClothDataById(cloth->itemID);
        if (!row) continue;
        const auto keys = splitToVec(row->keyLabel, ",");
        int count = 0;
        for (int label = 0; label < std::ssize(cloth->labels); ++label) {
            if (cloth->labels[label] == 0 || std::ranges::count(keys, label) == 0) continue;
            const int code = styleCode(label, cloth->labels[label]);
            report += format("ClothId = %d , keyLabel = %d\n", cloth->itemID, code);
            count += static_cast<int>(std::ranges::count(styles_, code));
        }
        if (count > 0) matches[cloth->itemID] = count;
    }
    std::vector<int> withOne;
    for (auto [itemId, count] : matches) {
        report += format("ItemId = %d, Num = %d\n", itemId, count);
        (count > 1 ? result_ : withOne).push_back(itemId);
    }
    result_.insert(result_.end(), withOne.begin(), withOne.end());
    logLine("%s", report);
}

std::vector<int> CSearchClothesProxy::searchByRecordStyles() {
    searchByStyles(styles_);
    return result_;
}

std::vector<int> CSearchClothesProxy::searchAgain() {
    if (const auto name = name_)
        searchByName(*name);
    else if (!styles_.empty())
        searchByStyles(styles_);
    return result_;
}
