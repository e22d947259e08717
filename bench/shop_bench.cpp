// A shop's tab and the handbook's progress, with 5,000 clothes, 500 suits and 2,000 goods.
#include <algorithm>
#include <filesystem>

#include "Classes/core/player/MyTools.h"
#include "Classes/core/tables/ItemXMLManager.h"
#include "Classes/core/tables/suitsXML.h"
#include "Classes/shop/collections/CHandBookBackProxy.h"
#include "Classes/shop/collections/CHandBookProxy.h"
#include "Classes/shop/collections/CPanelHandBookBack.h"
#include "Classes/shop/stores/shopManager.h"
#include "Classes/shop/stores/virtualShop.h"
#include "bench/Game.h"
#include "engine/io/Files.h"
#include "engine/scene/Scene.h"

namespace {

constexpr int kClothes = 5000, kSuits = 500, kGoods = 2000, kFirstCloth = 210'000, kParts = 10, kRounds = 31;

// Hot dresses for girls, so that one tab lists all goods. Every third is locked, and every other suit lacks a part.
void writeTables(const std::filesystem::path& folder, int times) {
    std::string clothes, suits, collections, goods;
    for (int i = 0; i < kClothes * times; ++i)
        clothes += format(R"(<c ID="%d" Name="连衣裙%d" Ctype="7" Star="3" Show="1" Sex="1"/>)", kFirstCloth + i, i);
    for (int i = 0; i < kSuits * times; ++i) {
        std::string parts = std::to_string(i % 2 ? kFirstCloth - 1 : kFirstCloth + i * kParts);
        for (int part = 1; part < kParts; ++part) parts += format(",%d", kFirstCloth + i * kParts + part);
        suits += format(R"(<suit ID="%d" Sex="1" Name="套装%d" PartID="%s"/>)", i + 1, i, parts);
        collections += format(R"(<c id="%d" kind="%d" suitID="%d"/>)", 72'000'000 + i, 1 + i % 3, i + 1);
    }
    for (int i = 0; i < kGoods * times; ++i)
        goods += format(R"(<g ID="%d" Shop="2" Hot="1" Name="连衣裙%d"><o><i ID="%d" Count="1"/></o>)"
                        R"(<i><i ID="400002" Count="800"/></i><c><c ID="70000001" Type="1" Value="%d"/></c></g>)",
                        i + 1, i, kFirstCloth + i, i % 3 == 0 ? 1 : 0);
    Files::get().write(folder / "table/itemXmlData.xml",
                       "<items><furnitures/><clothes>" + clothes + "</clothes></items>");
    Files::get().write(folder / "table/suits.xml", "<suits>" + suits + "</suits>");
    Files::get().write(folder / "table/collection.xml", "<collections>" + collections + "</collections>");
    Files::get().write(folder / "table/shop.xml", "<shop>" + goods + "</shop>");
}

void forgetTables() {
    CHandBookProxy::destoryInstance();
    shopXML::destoryInstance();
    suitsXML::destoryInstance();
    ItemXMLManager::destoryInstance();
}

template <class Step>
double medianMilliseconds(const Step& step) {
    std::vector<double> times;
    for (int round = 0; round < kRounds; ++round) {
        times.push_back(millisecondsOf(step));
        director().runFrame(1 / 60.f);
    }
    std::ranges::sort(times);
    return times[kRounds / 2];
}

struct Costs {
    double tab, progress;
    std::size_t goodsListed;
    int suitsFinished;
};

Costs measure(const std::filesystem::path& folder, int times) {
    writeTables(folder, times);
    forgetTables();
    auto* me = MyTools::GetInstance();
    me->bag.cleanClothes();
    for (int i = 0; i < kClothes * times; ++i) me->bag.addCloth(kFirstCloth + i, kClothFree, 0, false);
    director().replaceScene(Scene::create());
    director().runFrame(1 / 60.f);

    Costs costs{};
    virtualShop* shop = shopManager::getInstance()->createShopClothesLayer();
    costs.tab = medianMilliseconds([shop] { shop->refreshItemTableByIndex(0); });
    costs.goodsListed = shop->shownGoods().size();
    shop->close();

    CHandBookBackProxy::getInstance()->openPanel(director().getRunningScene());
    auto* frame = livingPanel<CPanelHandBookBack>();
    costs.progress = medianMilliseconds([frame] {
        CHandBookProxy::getInstance()->updataState();
        frame->selBookPage();
    });
    costs.suitsFinished = CHandBookProxy::getInstance()->getFinishNum();
    frame->close();
    return costs;
}

void largeShopAndHandbook(benchmark::State& state) {
    Game game(state);
    const std::string folder = game.addContentFolder();
    MyTools::setIntegerForKey("userSex", 1);

    for (auto _ : state) {
        const Costs usual = measure(folder, 1), tenfold = measure(folder, 10);
        if (usual.goodsListed != kGoods || usual.suitsFinished != kSuits / 2)
            state.SkipWithError("the large tables were not used");
        atMost(state, "ms a tab", usual.tab, kOneFrame);
        atMost(state, "times as long for a tab of ten times the rows", tenfold.tab / usual.tab, 12);
        atMost(state, "ms the progress", usual.progress, kOneFrame);
        atMost(state, "times as long for the progress of ten times the rows", tenfold.progress / usual.progress, 12);
    }
}
BENCHMARK(largeShopAndHandbook)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
