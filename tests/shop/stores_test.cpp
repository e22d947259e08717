// The shops, played.
#include "Classes/core/player/MyTools.h"
#include "Classes/navigation/NativeSceneManager.h"
#include "Classes/shop/stores/Shops.h"
#include "Classes/shop/stores/shopEnsureLayer.h"
#include "Classes/shop/stores/shopManager.h"
#include "online.pb.h"
#include "tests/fixtures/Stage.h"
#include "tests/shop/Prizes.h"

namespace {

constexpr int kBuy = 1005, kGive = 1114, kGold = 400'002, kScarf = 203'006, kChocolate = 300'005;

TEST(StoreOrder, IsThatOfExchangingPairByPair) {
    constexpr int kCount = 8;
    for (int locks = 0; locks < 1 << kCount; ++locks) {
        _strShopItemDetail goods[kCount];
        ShopGoods expected;
        for (int i = 0; i < kCount; ++i) {
            goods[i].locked = locks >> i & 1;
            expected.push_back(&goods[i]);
        }
        ShopGoods moved = expected;
        moveLockedBack(moved);
        for (int i = 0; i < kCount; ++i)
            if (expected[i]->locked)
                for (int j = i + 1; j < kCount; ++j)
                    if (!expected[j]->locked) std::swap(expected[i], expected[j]);
        ASSERT_EQ(moved, expected) << locks;
    }
}

class Stores : public Stage {
protected:
    void SetUp() override {
        Stage::SetUp();
        playAs("advanced");
    }
    static int held(int itemId) { return MyTools::GetInstance()->getItemNum(itemId); }
    static virtualShop* shop() { return shopManager::getRunningShopLayer(); }
    static std::vector<int> shown() {
        std::vector<int> ids;
        for (const auto* goods : shop()->shownGoods()) ids.push_back(goods->goodsId);
        return ids;
    }
    void more(int times) {
        while (times--) tap(shopEnsureLayer::find(), "commonUI_plus2");
    }
    void confirm() {
        tap("确定");
        settle();
        closePrizes();
    }
    auto lastPurchase() { return server.last<onlineproto::cs_buy_product>(kBuy); }
};

TEST_F(Stores, GoodsGoByTabAndSexAndThreeAreBoughtAtThePriceShown) {
    server.player()->items.erase(kScarf);
    open("store-clothes");
    shop()->setSex(0);
    EXPECT_EQ(shown(), (std::vector{2005, 2006}));
    tap("sex");
    EXPECT_EQ(shown(), (std::vector{2001, 2004, 2003}));
    EXPECT_TRUE(find("等级达到"));
    tap("plotUI_rhinoAskme2");
    EXPECT_EQ(shown(), std::vector{2008});

    shop()->selectGoodsById(kScarf);
    EXPECT_FALSE(find(shop(), "commonUI_tagReady1"));
    const int gold = held(kGold);
    tap("购买");
    more(2);
    EXPECT_TRUE(find(shopEnsureLayer::find(), "360"));
    confirm();
    EXPECT_EQ(server.received(kBuy), 1);
    EXPECT_EQ(held(kScarf), 3);
    EXPECT_EQ(held(kGold), gold - 360);
    EXPECT_TRUE(find(shop(), "commonUI_tagReady1"));
}

TEST_F(Stores, TooLittleGoldLeadsToTheBuyPanelAboveTheConfirmation) {
    server.player()->give(kGold, -server.player()->count(kGold));
    open("store-furniture");
    tap("购买");
    confirm();
    EXPECT_EQ(server.received(kBuy), 0);
    ASSERT_TRUE(find("CPanelBuy"));
    tap(find("CPanelBuy"), "取消");
    settle();
    EXPECT_FALSE(find("CPanelBuy"));
    EXPECT_TRUE(shopEnsureLayer::find());
}

TEST_F(Stores, ABlueprintIsSoldOnceAndLeavesTheList) {
    server.player()->items[500'001] = 50;
    enterGame();
    shopManager::jumpWithItemIdAndShopType(300'102, SHOP_ARENA);
    ASSERT_EQ(shop()->selected()->goodsId, 6002);
    tap("购买");
    more(1);
    confirm();
    EXPECT_EQ(lastPurchase().count(), 1u);
    EXPECT_FALSE(shop()->getGoodInfoById(6002));
}

TEST_F(Stores, AGiftCountsSinglyAndNeverBeyondWhatIsHeld) {
    server.player()->items[kChocolate] = 2;
    server.player()->commonData[PlayerState::kPartner] = 0;
    open("store-couple");
    tap("赠送");
    more(3);
    confirm();
    EXPECT_EQ(lastToast(), "你没有羁绊");
    server.setData(PlayerState::kPartner, 7);
    settle();
    confirm();
    EXPECT_EQ(held(kChocolate), 0);
    tap("赠送");
    confirm();
    EXPECT_EQ(server.received(kGive), 1);
}

TEST_F(Stores, TheChooserTakesItsTouchesAboveTheDigShop) {
    server.player()->items[500'002] = 5;
    enterGame();
    NativeSceneManager::showWabaoShop(200'034, 0);
    tap("购买");
    more(1);
    confirm();
    EXPECT_EQ(lastPurchase().product_id(), 11002u);
    EXPECT_EQ(lastPurchase().count(), 2u);
}

TEST_F(Stores, AWholeStockIsExchangedOnce) {
    server.player()->give(kGold, 250 - server.player()->count(kGold));
    open("store-exchange");
    tap("全部兑换");
    tap("全部兑换");
    settle();
    closePrizes();
    EXPECT_EQ(lastPurchase().count(), 2u);
    EXPECT_EQ(held(kGold), 50);
    play(1);
    tap("全部兑换");
    settle();
    EXPECT_EQ(lastToast(), "数量不够，无法兑换");
    EXPECT_EQ(server.received(kBuy), 1);
}

}  // namespace
