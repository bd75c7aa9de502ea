// Do the worlds keep apart, and is the second as good as the first? What all worlds share is asked in each.

#include "boosts/boost/BoostViews.h"
#include "core/Currencies.h"
#include "core/GameController.h"
#include "economy/BoostTime.h"
#include "engine/canvas/Label.h"
#include "nanobots/rules/AutomationManager.h"
#include "nanobots/rules/NanobotClock.h"
#include "stores/rules/BurstsAndWarps.h"
#include "support/InEvent.h"
#include "text/LocalizedTime.h"

namespace game {

namespace {

struct World {
    SimulationOrigin simulation;
    const char *scene, *earner, *card;   // the card lets the earner go on by itself
};

class AllShare : public InEvent {
protected:
    // Opens the world for a player who earns something there, and has bought the nanobots for all worlds.
    void Visit(const World& world) {
        world.simulation == SimulationOrigin::Event ? OpenScene("tea") : Open(world.scene);
        if (GameController::currentViewID == GameViewID::INTRO) GameController::LoadView(GameViewID::EARTH);
        for (const char* id :
             {world.earner, world.card, "a_nanobot_0", "a_nanobot_event", "a_nanobot_dino", "a_nanobot_beyond"})
            Item(id).SetOwned(10);
        Pass(2);
    }
};

}   // namespace

TEST_F(AllShare, BoostsNanobotsAndTimeFluxes) {
    for (const World& world : {World{SimulationOrigin::MainSimulation, "main", "item_eukayoitc_cell", "item_earth"},
                               {SimulationOrigin::Dinosaurs, "lte_template", "d_archosaur", "d_opisthopubic_pelvis"},
                               {SimulationOrigin::Beyond, "lte_beyond", "s_sol", "s_sol_speed"},
                               {SimulationOrigin::Event, "EventGame", "lte_tea_g_wild", "lte_tea_g_wild"}}) {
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

}   // namespace game
