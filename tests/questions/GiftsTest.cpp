// Is each gift there once? Whoever has taken that of one world finds those of the others, and none a second time.

#include "boosts/rules/Boost.h"
#include "core/GameScene.h"
#include "rewards/rules/DailyRewards.h"
#include "rewards/rules/LootboxInfo.h"
#include "rewards/rules/LootboxOffers.h"
#include "stores/rules/ActualCardStore.h"
#include "support/AllWorlds.h"

namespace game {

namespace {

using enum SimulationOrigin;
using Turn = LootboxOffers::Turn;

struct Gift {
    const char* name;
    std::set<SimulationOrigin> worlds;
    bool isOneForAll;   // the worlds share it
    bool (*isThere)();
    void (*take)();
};

template <Turn TURN>
void TakeBox() {
    auto isOffered = [](const LootboxInfo& box) {
        return box.IsFree() && box.isInStore && box.simulation == GameScene::Simulation();
    };
    LootboxOffers::Take(*std::ranges::find_if(LootboxInfo::All(), isOffered), {LootboxOffers::Way::Ad, TURN});
}

void TakeCard() {
    for (const std::optional<CardAward>& offer : ActualCardStore::Offers())
        if (offer && offer->mutagenCost < 1) ActualCardStore::ClaimFreeCard(*offer);
}

const Gift GIFTS[] = {
    {"the free hour of boost",
     {MainSimulation, Dinosaurs, Beyond, Event},
     false,
     ADBoostButton::HasFreeBoost,
     [] { ADBoostButton::UseFreeBoost(); }},
    {"the first free box",
     {Dinosaurs, Beyond},
     false,
     [] { return LootboxOffers::NextFreeBox() == Turn::First; },
     TakeBox<Turn::First>},
    {"the second free box",
     {Dinosaurs, Beyond},
     false,
     [] { return LootboxOffers::NextFreeBox() == Turn::Second; },
     TakeBox<Turn::Second>},
    {"the mystery card", {Dinosaurs, Beyond}, true, [] { return !ActualCardStore::claimedFreeCard(); }, TakeCard},
    {"the prize of the day",
     {MainSimulation, Dinosaurs, Beyond, Event},
     true,
     [] { return DailyRewards::instance().AvailableReward() > 0; },
     [] { DailyRewards::instance().ClaimPrize(); }},
};

}   // namespace

using AllGifts = AllWorlds;

TEST_F(AllGifts, AreThereOnceInEachWorld) {
    std::set<std::pair<const char*, SimulationOrigin>> taken;
    for (int visit = 0; visit < 2; ++visit)
        for (const World& world : Simulations()) {
            Enter(world);
            ReachAll();
            Pass(1, 0.1);
            for (const Gift& gift : GIFTS) {
                if (!gift.worlds.contains(world.simulation)) continue;
                bool isNew = taken.emplace(gift.name, gift.isOneForAll ? Invalid : world.simulation).second;
                EXPECT_EQ(gift.isThere(), isNew) << gift.name << " in " << world.Name() << ", visit " << visit;
                if (isNew) gift.take();
            }
            SaveAndKill();
        }
}

}   // namespace game
