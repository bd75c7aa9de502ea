/*
 * Measures a frame with one item card on a canvas, first left alone and then with its item growing
 * by one before each frame. CardOfLife registers the items, fills the world with generators and
 * shows the card. Items and scenes are global, so only one such object may exist at a time.
 */
#include <benchmark/benchmark.h>

#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "economy/EconomyLoop.h"
#include "economy/PurchaseOrder.h"
#include "engine/base/Clocks.h"
#include "engine/canvas/Canvas.h"
#include "engine/scene/Scene.h"
#include "engine/system/Loop.h"
#include "items/ItemLiterals.h"
#include "items/ItemRegistration.h"
#include "tree/cards/UIToolTip.h"

using namespace engine;
using namespace game;

namespace {

// The card of a generator in a world that is full of life.
class CardOfLife {
public:
    CardOfLife() {
        GameScene::SetSimulation(SimulationOrigin::MainSimulation);
        RegisterItems(SimulationOrigin::MainSimulation);
        for (auto& [id, item] : ItemInfo::items()) {
            if (item->category == CategoryType::UPGRADE) item->SetOwned(100);
        }
        Calculator::SetPurchaseOrder(PurchaseOrder::Most);
        // Comes last: the item can be looked up only once the items are registered.
        card.SetInfo(&*"item_dna"_item);
    }
    ~CardOfLife() {
        // The card has been given a pointer to an item, so the scene goes before the items are
        // cleaned away.
        world().UnloadAll();
        ItemInfo::Clean();
    }
    void Frame() {
        loop().RunFrame(1.0 / 60);
        canvas.Paint();
    }

    Canvas& canvas = AddCanvas(world().Create("bench"), "canvas");
    // Built in the canvas, so it must stay declared after it. Both exist before the constructor's
    // body runs.
    UIToolTip& card = UIToolTip::Build(canvas.object(), "card", {});

private:
    FakeClocks clock;
};

void Watch(benchmark::State& state) {
    CardOfLife life;
    for (auto _ : state) life.Frame();
}
BENCHMARK(Watch)->Name("hud/a frame with a card, its price far away")->Unit(benchmark::kMicrosecond);

void Buy(benchmark::State& state) {
    CardOfLife life;
    for (auto _ : state) {
        "item_dna"_item->ModifyOwned(1);
        // The count was changed directly and not through a purchase, so the rates are brought up
        // to date here.
        Calculator::SetRateCache();
        life.Frame();
    }
}
BENCHMARK(Buy)->Name("hud/a frame in which a card changes")->Unit(benchmark::kMicrosecond);

}   // namespace
