// Does a restart change anything? Nothing that the player does may wait for the next start: what the game reckons at
// once is what it reckons afresh.

#include "beyond/rules/Constellations.h"
#include "economy/EconomyLoop.h"
#include "items/ItemTiles.h"
#include "items/ItemUnlocks.h"
#include "support/AllWorlds.h"

namespace game {

namespace {

class Restart : public AllWorlds {
protected:
    // The player can pay for everything.
    void Begin(SimulationOrigin simulation) {
        world = simulation;
        OpenWithoutScene(world);
        ReachAll();
        for (const char* id : {"stat_constellation_currency", "a_badge_speed_1"})
            if (ItemInfo* item = ItemInfo::FindItemOrNull(id)) item->SetOwned(99);
        for (int start = 0; start < 2; ++start) StartAgain();   // these open what the ranks bring
    }
    void StartAgain() {
        SaveAndKill();
        OpenWithoutScene(world);
        Settle();
    }
    static void Settle() {
        Calculator::RestoreBank({BigNumber(1, 200), BigNumber(1, 200), 1e5, 1e50, 1e5, 1e50, 1e50, 0});
        EconomyLoop::instance().Advance(1.1);
    }
    void ExpectNoChangeByAStart(const std::string& deed) {
        Settle();
        std::vector<Figure> now = ReckonAll();
        StartAgain();
        std::vector<Figure> afresh = ReckonAll();
        for (size_t i = 0; i < now.size(); ++i)
            EXPECT_LE(Abs(afresh[i].value - now[i].value), Abs(afresh[i].value) * 0.01)
                << deed << ": the " << now[i].Name() << " is " << now[i].value.ToString() << ", and "
                << afresh[i].value.ToString() << " after the next start";
    }

    SimulationOrigin world = SimulationOrigin::MainSimulation;
};

}   // namespace

// Everything is bought, and after the first purchase with an effect of its kind the game starts again.
TEST_F(Restart, ChangesNothingAfterAPurchase) {
    using enum SimulationOrigin;
    for (SimulationOrigin simulation : {MainSimulation, Dinosaurs, Beyond}) {
        Begin(simulation);
        std::set<std::string> tried;
        std::set<std::set<EffectMetaType>> kinds;
        auto isNext = [&](const ItemInfo& item) {
            bool isSold =
                item.category == CategoryType::ASCENSION ? HasTile(item) : item.IsSoldInTree() && item.origin == world;
            return isSold && !item.OwnsAnyAmountOf() && Calculator::CanPlayerAffordItem(item) &&
                   tried.insert(item.type).second;
        };
        auto next = [&] {
            auto found = std::ranges::find_if(ItemInfo::items(), [&](auto& entry) { return isNext(*entry.second); });
            return found == ItemInfo::items().end() ? nullptr : found->second;
        };
        while (ItemInfo* item = next()) {
            std::set<EffectMetaType> kind;
            for (const Effect& effect : item->effects) kind.insert(effect.type);
            std::string id = item->type;
            Calculator::BuyItem(*item);
            if (kinds.insert(kind).second) ExpectNoChangeByAStart(id);
        }
        EXPECT_GT(kinds.size(), 5u);
    }
}

TEST_F(Restart, ChangesNothingAfterABadgeOrAConstellation) {
    Begin(SimulationOrigin::MainSimulation);
    for (int i = 0; i < 2; ++i) UnlockBadge(Item("ach_badge_tea"));
    ExpectNoChangeByAStart("a badge");
    Begin(SimulationOrigin::Beyond);
    ItemInfo& constellation = *Constellations::All().front();
    Constellations::Light(constellation, Constellations::StarCount(constellation));
    ExpectNoChangeByAStart("a constellation");
}

}   // namespace game
