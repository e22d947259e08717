#include "Classes/shop/stores/Shops.h"

#include <unordered_map>

#include "Classes/core/player/MyTools.h"
#include "Classes/core/tables/ItemXMLManager.h"
#include "Classes/core/tables/designXML.h"
#include "Classes/fitting/workshop/GetItemManager.h"

namespace {

constexpr int kTokens = 1000;  // the sub-type of all that is no cloth in the arena shop
constexpr int kSexPages = 50;  // of "shop_DHUI": a menu whose items are tagged sex + 1
constexpr int kProposalItem = 300'002, kPartingItem = 300'003;

const ItemXMLManager& items() { return *ItemXMLManager::getInstance(); }

void takeRecord(_strShopItemDetail& goods, const strBaseItem* item) {
    if (!item) return;
    goods.name = item->name;
    goods.subType = item->subType;
    goods.star = item->star;
}

void takeCloth(_strShopItemDetail& goods) {
    const strCloth* cloth = items().getClothDataById(goods.itemId);
    takeRecord(goods, cloth);
    if (cloth) goods.sex = cloth->sex;
}

std::string chosenClothesTab(int number) { return format("ui/plotUI/plotUI_rhinoAskmeWork%d.png", number); }

std::vector<virtualShop::Tab> clothesTabs() {
    auto tab = [](int number, std::vector<int> subTypes) {
        return virtualShop::Tab{std::move(subTypes), format("ui/plotUI/plotUI_rhinoAskme%d.png", number),
                                chosenClothesTab(number)};
    };
    return {tab(1, {}),
            tab(2, {1}),
            tab(3, {7}),
            tab(4, {8}),
            tab(5, {24}),
            tab(6, {11}),
            tab(8, {12}),
            tab(9, {13}),
            tab(10, {9, 14, 15, 16, 17, 18, 19, 21, 28}),
            tab(11, {2, 3, 4, 5, 6, 10, 20, 22, 23})};
}

}  // namespace

bool ShopClothes::init() { return build(SHOP_CLOTHES, "ui/shopUI/shopUI_shopTxt.png", clothesTabs()); }

bool ShopClothes::setSpecialInfo(_strShopItemDetail& goods) const {
    takeCloth(goods);
    return true;
}

void ShopClothes::showSpecialDetails(const _strShopItemDetail& goods) {
    showBigCloth(goods.itemId);
    showLabelScore(goods.itemId);
}

bool ShopFurniture::init() {
    const std::vector<int> groups[] = {{}, {1, 2, 3, 4, 5, 6}, {7, 8}, {9, 10, 11, 12}, {15, 16, 17, 18}, {13, 14}};
    std::vector<Tab> tabs;
    for (int number = 1; const auto& group : groups) {
        tabs.push_back({group, format("ui/homeUI/homeUI_shopiCon%d.png", number),
                        format("ui/homeUI/homeUI_shopiConWork%d.png", number)});
        ++number;
    }
    if (!build(SHOP_FURNITURE, "ui/shopUI/shopUI_furnitureTXT.png", std::move(tabs))) return false;
    sexButton_.hide();
    return true;
}

bool ShopFurniture::setSpecialInfo(_strShopItemDetail& goods) const {
    takeRecord(goods, items().getFurnitureDataById(goods.itemId));
    return true;
}

void ShopFurniture::setScrollViewByItemId(int itemId) {
    if (items().isFurniture(itemId)) showAndChoose(getStatusByItemId(itemId), itemId);
}

bool ShopArean::init() {
    std::vector<Tab> tabs = clothesTabs();
    tabs.back().subTypes.push_back(25);
    tabs.insert(tabs.begin() + kTokensTab,
                Tab{{kTokens}, "ui/plotUI/plotUI_iconItemItem3.png", "ui/plotUI/plotUI_iconItemItem3Work.png"});
    return build(SHOP_ARENA, "ui/shopUI/shopUI_vsShopTitle.png", std::move(tabs));
}

bool ShopArean::setSpecialInfo(_strShopItemDetail& goods) const {
    if (const int crafted = designXML::getInstance()->getItemIdByPrintId(goods.itemId)) {
        if (MyTools::GetInstance()->haveItem(goods.itemId)) return false;
        goods.printId = std::exchange(goods.itemId, crafted);
        goods.iconPath = items().getBigClothIcon(crafted);
        takeCloth(goods);
        return true;
    }
    const commonItem* item = items().getCommonItem(goods.itemId);
    if (!item || items().isPrint(goods.itemId) || !items().isCommonOrTokenItem(goods.itemId)) return false;
    takeRecord(goods, item);
    goods.subType = kTokens;
    goods.sex = -1;
    return true;
}

bool ShopArean::checkSex(const _strShopItemDetail& goods) const {
    return goods.sex == sex_ || goods.subType == kTokens;
}

void ShopArean::refreshClothArray() {
    if (selected() && selected()->subType != kTokens) SetShopDataByType();
}

std::vector<const _strShopItem*> ShelvedShop::stock() const {
    shopXML::getInstance();  // fills the shelves
    std::vector<const _strShopItem*> goods;
    for (int tab = 0; tab < shelves().getTypeCount(); ++tab)
        for (const auto* one : *shelves().getItemMapByIndex(tab)) goods.push_back(one);
    return goods;
}

ShopGoods ShelvedShop::goodsOnTab(int tab) const {
    std::unordered_map<int, const _strShopItemDetail*> byId;
    for (const auto& goods : all_) byId[goods.goodsId] = &goods;
    shelves().setCurSex(sex_);
    ShopGoods shown;
    for (const auto* goods : shelves().shownOn(tab))
        if (auto found = byId.find(goods->ID); found != byId.end()) shown.push_back(found->second);
    return shown;
}

bool ShelvedShop::setSpecialInfo(_strShopItemDetail& goods) const {
    goods.name = items().getItemName(goods.itemId);
    if (items().isClothes(goods.itemId) || items().isFurniture(goods.itemId))
        goods.star = items().getStar(goods.itemId);
    return true;
}

void ShelvedShop::showNowSelectItemNumber(int refresh) {
    virtualShop::showNowSelectItemNumber(refresh);
    if (selected() && (selected()->itemId == kProposalItem || selected()->itemId == kPartingItem))
        announce("BUY_FORGET_LOVE");
}

void ShelvedShop::takeSexOfJump() {
    if (const int sex = GetItemManager::getInstance()->sex; sex >= 0) setSex(sex);
}

bool ShopCp::init() {
    std::vector<Tab> tabs;
    for (int number = 1; number <= shelves().getTypeCount(); ++number)
        tabs.push_back({{}, chosenClothesTab(number), chosenClothesTab(number)});
    if (!build(SHOP_COUPLE, "ui/shopUI/shopUI_cpShopTitle.png", std::move(tabs))) return false;
    sexButton_.hide();
    return true;
}

void ShopCp::setScrollViewByItemId(int itemId) {
    if (items().isClothes(itemId)) {
        takeSexOfJump();
        showAndChoose(GoodsShelves::kClothesTab, itemId);
    }
    if (items().isFurniture(itemId)) showAndChoose(GoodsShelves::kFurnitureTab, itemId);
    if (items().isCommonItem(itemId)) showAndChoose(GoodsShelves::kItemsTab, itemId);
}

ShopWaBao::ShopWaBao(int sex) {
    if (sex != -1) sex_ = sex;
}

bool ShopWaBao::init() {
    if (!build("shop_DHUI", SHOP_DIG, {}, {.pitch = 150, .name = {82, 47}, .currencySize = 35, .lockStroke = 3}))
        return false;
    for (int sex : {0, 1}) root_[{kSexPages, sex + 1}].onTap([this, sex] { setSex(sex); });
    markSexPage();
    return true;
}

void ShopWaBao::changeSex() {
    markSexPage();
    virtualShop::changeSex();
}

void ShopWaBao::markSexPage() {
    for (int sex : {0, 1}) root_[{kSexPages, sex + 1}].select((sex == 1) == (sex_ == 1));
}

void ShopWaBao::setScrollViewByItemId(int itemId) {
    if (!items().isClothes(itemId)) return;
    takeSexOfJump();
    showAndChoose(0, itemId);
}
