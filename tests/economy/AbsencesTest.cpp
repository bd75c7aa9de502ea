#include "economy/TimeManager.h"
#include "support/InEvent.h"

namespace game {

namespace {

constexpr double NIGHT = 8 * 3600;

// The same absence, in every world with bars and however it begins.
class Absences : public InEvent {
protected:
    enum class Way { MachineSleeps, Closed, Killed };

    void EnterWorld(SimulationOrigin world) {
        world == SimulationOrigin::Event ? StartRules("ai") : OpenWithoutScene(world);
    }
    void ComeBack(SimulationOrigin world, Way way) {
        if (way != Way::MachineSleeps) {
            SaveSystem::SaveGameAndWait();
            way == Way::Closed ? Close() : Kill();
        }
        clock.PassUtc(engine::Duration::Seconds(NIGHT));
        if (way == Way::MachineSleeps) return;
        if (world == SimulationOrigin::Event) GoOnline(), Enter();
        else OpenWithoutScene(world);
    }
};

}   // namespace

TEST_F(Absences, PayForABarThatWasStartedByHandAndNearlyThrough) {
    for (auto [world, id] : {std::pair(SimulationOrigin::Dinosaurs, "d_archosaur"),
                             {SimulationOrigin::Beyond, "s_sol"},
                             {SimulationOrigin::Event, "lte_ai_g_ai"}}) {
        for (Way way : {Way::MachineSleeps, Way::Closed, Way::Killed}) {
            SCOPED_TRACE(fmt::format("{}, {}", id, int(way)));
            EnterWorld(world);
            Pass(3);
            ItemInfo& bar = Item(id);
            bar.SetOwned(1);
            bar.running = true;
            bar.progress = 1 - 0.5 / bar.GetClock().ToDouble();   // half a second is left
            Cry ofNight = bar.ProgressBarCompletePayment() * (NIGHT / bar.GetClock().ToDouble());
            ComeBack(world, way);
            Pass(3);
            const PendingOfflineIncome* income = TimeManager::instance().OfferedIncome();
            ASSERT_TRUE(income);
            Cry::Slot slot = Cry::SelectSingleMax(ofNight);
            EXPECT_NEAR((income->amount.GetField(slot.field) / slot.value).ToDouble(), 1, 0.02);
            TimeManager::instance().TakeOfflineIncome();
            Kill();
        }
    }
}

// However short the absences are, and however long the round.
TEST_F(Absences, MoveTheBarsOfTheDinosaursOn) {
    EnterWorld(SimulationOrigin::Dinosaurs);
    ItemInfo& bar = Item("d_trex");
    bar.SetOwned(1);
    Item("d_trex_speed").SetOwned(1);
    Pass(3);
    bar.progress = 0.05;
    int rounds = int(0.05 + 5 * 1040 / bar.GetClock().ToDouble());
    ASSERT_GT(rounds, 2);
    Cry payment = bar.ProgressBarCompletePayment(), before = Calculator::bank();
    for (int times = 0; times < 5; ++times) {
        clock.PassUtc(engine::Duration::Seconds(1040));
        Pass(2.1);
        TimeManager::instance().TakeOfflineIncome();
    }
    EXPECT_NEAR((Calculator::bank().f - before.f) / payment.f, rounds, 0.1);
}

}   // namespace game
