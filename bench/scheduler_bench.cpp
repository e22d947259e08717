#include <benchmark/benchmark.h>

#include "engine/scene/Action.h"
#include "engine/scene/Scene.h"
#include "engine/ui/TableView.h"

// Two hundred timers that wait: what every frame of a busy scene pays.
static void idleTimers(benchmark::State& state) {
    struct Target : Object {
        void tick(float) {}
    };
    Scheduler scheduler;
    std::vector<Ref<Target>> targets(200);
    for (auto& target : targets) {
        target = make<Target>();
        scheduler.schedule(method(target.get(), &Target::tick), 1e9f);
    }
    for (auto _ : state) scheduler.tick(1 / 60.f);
    drainReleasePool();
}
BENCHMARK(idleTimers);

// A room of 4000 nodes, of which 400 have a timer and an action.
static Node* room() {
    auto* root = Node::create();
    for (int i = 0; i < 400; ++i) {
        auto* row = Node::create();
        for (int k = 0; k < 9; ++k) row->addChild(Node::create());
        row->schedule([] {}, 1e9f);
        row->runAction(act::repeatForever(act::sequence({act::moveBy(1, {9, 0}), act::moveBy(1, {-9, 0})})));
        root->addChild(row);
    }
    return root;
}

static void runningActions(benchmark::State& state) {
    director().replaceScene(Scene::create());
    director().runFrame(0);
    director().getRunningScene()->addChild(room());
    for (auto _ : state) ActionManager::get().step(1 / 60.f);
    destroyDirector();
}
BENCHMARK(runningActions);

static void enterAndLeave(benchmark::State& state) {
    director().replaceScene(Scene::create());
    director().runFrame(0);
    Ref<Node> node = room();
    for (auto _ : state) {
        director().getRunningScene()->addChild(node);
        node->removeFromParent(false);
    }
    node->cleanup();
    destroyDirector();
}
BENCHMARK(enterAndLeave);

// A list of 10,000 rows, pushed on by one row.
static void scrollByARow(benchmark::State& state) {
    struct Rows : TableSource {
        int numberOfCellsInTableView(TableView*) override { return 10000; }
        Size cellSizeForTable(TableView*) override { return {300, 50}; }
        TableViewCell* tableCellAtIndex(TableView* table, int) override {
            auto* cell = table->dequeueCell();
            return cell ? cell : TableViewCell::create();
        }
    } rows;
    Ref<TableView> table = TableView::create(&rows, {300, 500});
    table->reloadData();
    float y = 0;
    for (auto _ : state) {
        table->setContentOffset({0, y = y < -400000 ? 0 : y - 50});
        drainReleasePool();
    }
}
BENCHMARK(scrollByARow);
