// Do the worlds keep apart, and is the second as good as the first? What all worlds share is asked in each.

#include "boosts/boost/BoostViews.h"
#include "core/Currencies.h"
#include "economy/BoostTime.h"
#include "engine/canvas/Label.h"
#include "nanobots/rules/AutomationManager.h"
#include "nanobots/rules/NanobotClock.h"
#include "rewards/rules/RedeemCodes.h"
#include "stores/rules/Artifacts.h"
#include "stores/rules/BurstsAndWarps.h"
#include "stores/rules/Synthesizer.h"
#include "support/worlds/InEvent.h"
#include "text/LocalizedTime.h"

namespace game {

namespace {

struct World {
    SimulationOrigin simulation;
    const char *earner, *card;   // the card lets the earner go on by itself
};

class AllShare : public InEvent {
protected:
    // Opens the world for a player who earns something there, and has bought the nanobots for all worlds.
    void Visit(const World& world) {
        Open(world.simulation);
        PassTitle();
        for (const char* id :
             {world.earner, world.card, "a_nanobot_0", "a_nanobot_event", "a_nanobot_dino", "a_nanobot_beyond"})
            Item(id).SetOwned(10);
        Pass(2);
    }
};

}   // namespace

TEST_F(AllShare, BoostsNanobotsAndTimeFluxes) {
    for (const World& world : {World{SimulationOrigin::MainSimulation, "item_eukayoitc_cell", "item_earth"},
                               {SimulationOrigin::Dinosaurs, "d_archosaur", "d_opisthopubic_pelvis"},
                               {SimulationOrigin::Beyond, "s_sol", "s_sol_speed"},
                               {SimulationOrigin::Event, "lte_tea_g_wild", "lte_tea_g_wild"}}) {
        SCOPED_TRACE(engine::NameOf(world.simulation));
        Visit(world);
        auto inBank = [slot = CurrenciesOf(world.simulation).front().slot](const Cry& amount) {
            return amount.GetField(slot);
        };
        EXPECT_EQ(BoostTime::Current().MinutesLeft(), 0) << "another world's boost runs here";
        BoostTime::Current().Restart(60 * (1 + int(world.simulation)));
        Pass(1.5);
        const UIWatchVideo* button = engine::FindLoaded<UIWatchVideo>();
        ASSERT_TRUE(button) << "a boost has no button";
        EXPECT_EQ(button->note->Text(), LocalizedTime::FormatCountdown(BoostTime::Current().MinutesLeft() * 60));

        boostTimer().ResetTimerToActive(false);
        boostTimer().Trigger();
        Pass(3);
        EXPECT_GT(inBank(AutomationManager::I->earnedInRun), 0) << "nanobots tap for nothing";

        Calculator::SetBank(Cry::MakeC(100));
        EXPECT_TRUE(TimeWarp::Buy());
        EXPECT_GT(inBank(Calculator::bank()), 0) << "a time flux brings nothing";
        SaveSystem::SaveGameAndWait();
        Kill();
    }
}

// In each world the player redeems a code, empties the synthesizer and spends logits.
TEST_F(AllShare, CodesAndStores) {
    using enum SimulationOrigin;
    std::string codes;
    for (SimulationOrigin world : SIMULATIONS) codes += fmt::format("code {} Riduvi 3\n", engine::NameOf(world));
    ServeFile("codes.txt", codes);
    GoOnline();
    Item("a_varadodiz_drip_unlock").SetOwned(1);
    Artifacts::GetDurireItemInfo().SetOwned(1000);
    double varadodiz = Calculator::bank().c;
    std::vector<std::string> redeemed, bought;
    for (SimulationOrigin world : SIMULATIONS) {
        SCOPED_TRACE(engine::NameOf(world));
        ASSERT_TRUE(SaveSystem::SaveBeforeLeaving());
        Simulation::Start(world, world == Event ? "tea" : "");

        redeemed.emplace_back(engine::NameOf(world));
        for (const std::string& code : redeemed) {
            RedeemCodes::CheckCode(code);
            PassUntil([] { return !RedeemCodes::IsRequesting(); });
        }
        EXPECT_EQ(Calculator::bank().c, varadodiz + 3) << "a code doesn't pay, or pays twice";
        FreeRiduviInit::DebugSkipTime(0, true);
        Pass(1);
        EXPECT_EQ(FreeRiduviInit::Claim(), 1) << "the synthesizer is empty";
        varadodiz = Calculator::bank().c;

        double logits = Artifacts::GetDurireItemInfo().owned();
        for (const std::string& id : bought) EXPECT_TRUE(Item(id).OwnsAnyAmountOf()) << id << " was bought elsewhere";
        std::vector<ItemInfo*> looks = Artifacts::Listed(false);
        auto sold = std::ranges::find_if(
            looks, [](ItemInfo* look) { return Artifacts::Buy(*look) == Artifacts::Outcome::Bought; });
        ASSERT_NE(sold, looks.end()) << "nothing is sold for " << logits << " logits";
        bought.push_back((*sold)->type);
        EXPECT_LT(Artifacts::GetDurireItemInfo().owned(), logits);
    }
}

}   // namespace game
