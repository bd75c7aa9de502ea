// Does whoever extends what is half over get all that they paid for?

#include "beyond/rules/DispatchManager.h"
#include "boosts/rules/Boost.h"
#include "rewards/rules/Grants.h"
#include "support/AllWorlds.h"

namespace game {

using Extensions = AllWorlds;

TEST_F(Extensions, AddAllTheirTime) {
    struct Way {
        const char* name;
        double minutes;
        void (*extend)();
    };
    const Way ways[] = {
        {"an interlude or Varadodiz", BoostTime::MinutesForEachBuy, [] { ADBoostButton::Grant(); }},
        {"the free hour", ADBoostButton::FREE_MINUTES, [] { ADBoostButton::Grant(ADBoostButton::FREE_MINUTES); }},
        {"a prize", 120, [] { Grants::GiveIncomeBoost(2); }},
    };
    for (const World& world : Simulations()) {
        Enter(world);
        for (const Way& way : ways) {
            BoostTime::Current().Restart(100);
            clock.PassUtc(engine::Duration::Seconds(50 * 60));
            way.extend();
            EXPECT_NEAR(BoostTime::Current().MinutesLeft(), 50 + way.minutes, 0.1)
                << "the boost of " << world.Name() << ", extended by " << way.name;
        }
        Kill();
    }
}

TEST_F(Extensions, AddAllTheirTimeToMissions) {
    Enter({SimulationOrigin::Beyond, ""});
    DispatchBoost::AddResearchBoost();
    clock.PassUtc(engine::Duration::Seconds(DispatchBoost::PORTION / 2));
    DispatchBoost::AddResearchBoost();
    EXPECT_NEAR(DispatchBoost::SecondsLeft(), DispatchBoost::PORTION * 1.5, 2) << "the boost of missions";
}

}   // namespace game
