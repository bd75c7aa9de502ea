#include "beyond/rules/DispatchManager.h"
#include "core/Currencies.h"
#include "core/SimulationTraits.h"
#include "economy/BoostTime.h"
#include "economy/EconomyLoop.h"
#include "economy/TimeManager.h"
#include "engine/base/Random.h"
#include "engine/system/Application.h"
#include "engine/system/Loop.h"
#include "items/ItemLiterals.h"
#include "support/worlds/InEvent.h"

namespace game {

namespace {

constexpr double NIGHT = 8 * 3600;

// The same absence, in every world with bars and however it begins.
class Absences : public InEvent {
protected:
    enum class Way { MachineSleeps, Closed, Killed, AnotherWorld };

    void EnterWorld(SimulationOrigin world) {
        world == SimulationOrigin::Event ? StartRules("ai") : OpenWithoutScene(world);
    }
    void ComeBack(SimulationOrigin world, Way way, double seconds = NIGHT) {
        if (way != Way::MachineSleeps) SaveSystem::SaveGameAndWait();
        if (way == Way::Closed) Close();
        if (way == Way::Killed) Kill();
        if (way == Way::AnotherWorld) {
            OpenWithoutScene();
            Pass(3);
            SaveSystem::SaveGameAndWait();
        }
        clock.PassUtc(engine::Duration::Seconds(seconds));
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
        for (Way way : {Way::MachineSleeps, Way::Closed, Way::Killed, Way::AnotherWorld}) {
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

// The player may leave again before an absence is looked at, or before they take what it has earned.
TEST_F(Absences, ArePaidOnceHoweverTheyFollow) {
    for (auto [world, id, card] : {std::tuple(SimulationOrigin::Dinosaurs, "d_archosaur", "d_opisthopubic_pelvis"),
                                   {SimulationOrigin::Beyond, "s_sol", "s_sol_speed"},
                                   {SimulationOrigin::Event, "lte_ai_g_ai", "lte_ai_r_program"}}) {
        SCOPED_TRACE(id);
        EnterWorld(world);
        Item(id).SetOwned(10);
        Item(card).SetOwned(1);
        Pass(3);
        ASSERT_GT(Item(id).readIncomeMultiplier(), 0);
        Calculator::SetBank({});
        engine::TimePoint start = engine::clocks().Utc();
        for (int i = 0; i < 12; ++i) {
            ComeBack(world, Way(engine::random().Range(0, 4)), engine::random().Range(200, 20000));
            Pass(engine::random().Range(0, 5));
            if (engine::random().Chance(0.5)) TimeManager::instance().TakeOfflineIncome();
        }
        Pass(3);
        TimeManager::instance().TakeOfflineIncome();
        double seconds = (engine::clocks().Utc() - start).Seconds();
        Cry::Slot payment = Cry::SelectSingleMax(Item(id).ProgressBarCompletePayment());
        BigNumber rounds = Calculator::bank().GetField(payment.field) / payment.value;
        EXPECT_NEAR((rounds * Item(id).GetClock()).ToDouble() / seconds, 1, 0.01);
        Kill();
    }
}

// Nanobots come along, and buy at once.
TEST_F(Absences, TakeNoAwardFromWhatIsBoughtBeforeTheyArePaid) {
    EnterWorld(SimulationOrigin::Dinosaurs);
    Pass(3);
    ComeBack(SimulationOrigin::Dinosaurs, Way::AnotherWorld);
    Frame();
    ASSERT_TRUE(TimeManager::instance().IsAbsenceDue());
    ItemInfo& animal = Item("d_archosaur");
    Calculator::SetBank(Cry::MakeF(1e9));
    ASSERT_TRUE(Calculator::BuyItem(animal, animal.levels[0]));
    Pass(3);
    EXPECT_EQ(animal.UncollectedScience(), animal.collectionAward[0]);
}

// While nobody sees the window, the display may hold up each picture for any time. All of it is lived through, or paid
// as an absence.
TEST_F(Absences, AndWhatTheWindowIsHeldUpForMakeAllOfTheTime) {
    constexpr int HOLDUPS = 10, AFTERWARDS = 3;
    EnterWorld(SimulationOrigin::Dinosaurs);
    Item("d_archosaur").SetOwned(10);
    Item("d_opisthopubic_pelvis").SetOwned(1);
    Pass(3);
    for (double holdup : {0.3, 1.0, 5.0, 30.0, 100.0, 137.0, 139.0, 141.0, 145.0, 149.9, 150.1, 155.0, 1000.0}) {
        SCOPED_TRACE(holdup);
        Calculator::SetBank({});
        for (int i = 0; i < HOLDUPS; ++i) {
            engine::Application program;
            int pictures = 0;
            engine::ScopedConnection display = engine::loop().OnDraw.Connect([&] {
                if (++pictures > 1) return program.Quit();
                if (holdup > program.LONGEST_HOLDUP) clock.PassUtc(engine::Duration::Seconds(holdup));
                clock.HoldUp(holdup);
            });
            program.Run();
            Pass(AFTERWARDS);
        }
        TimeManager::instance().TakeOfflineIncome();
        double seconds = HOLDUPS * (holdup + AFTERWARDS);
        Cry::Slot payment = Cry::SelectSingleMax(Item("d_archosaur").ProgressBarCompletePayment());
        BigNumber rounds = Calculator::bank().GetField(payment.field) / payment.value;
        EXPECT_NEAR((rounds * Item("d_archosaur").GetClock()).ToDouble() / seconds, 1, 0.02);
    }
}

// All that earns, and all that is under way, in every world.
TEST_F(Absences, PayAsMuchInPartsAsInOne) {
    using enum SimulationOrigin;
    StartProgram();
    std::vector<std::pair<SimulationOrigin, std::string>> worlds = {
        {MainSimulation, ""}, {Dinosaurs, ""}, {Beyond, ""}};
    for (const std::string& event : LteServer::EventTurn()) worlds.emplace_back(Event, event);
    for (const auto& [world, event] : worlds) {
        SCOPED_TRACE(fmt::format("{} {}", engine::NameOf(world), event));
        world == Event ? StartRules(event) : OpenWithoutScene(world);
        for (auto& [id, item] : ItemInfo::items()) {
            bool endsSomething = std::ranges::any_of(item->effects, [](auto& effect) { return effect.production < 0; });
            if (item->origin == world && item->IsSoldInTree() && !endsSomething) item->SetOwned(10);
        }
        ItemInfo* mission = world == Beyond ? &Item("beyond_dispatch_phobos") : nullptr;
        if (mission) {
            Item("stat_beyond_rank").SetOwned(4);
            mission->SetOwned(8);   // the next run takes more than a day
            ASSERT_TRUE(DispatchManager::StartMission(*mission, 0));
        }
        Pass(3, 0.1);
        Cry paid[2];
        double workLeft[3] = {mission ? mission->progress : 0};
        for (int turn : {0, 1}) {
            Calculator::SetBank({});
            for (int parts = turn == 0 ? 1 : 5, part = 0; part < parts; ++part) {
                clock.PassUtc(engine::Duration::Seconds(NIGHT / parts));
                Pass(3, 0.1);
                TimeManager::instance().TakeOfflineIncome();
            }
            paid[turn] = Calculator::bank();
            workLeft[turn + 1] = mission ? mission->progress : 0;
        }
        EXPECT_FALSE(paid[0].IsZero());
        for (const Currency& currency : CurrenciesOf(world)) {
            BigNumber inOne = paid[0].GetField(currency.slot), inParts = paid[1].GetField(currency.slot);
            EXPECT_LE(Abs(inParts - inOne), inOne * 0.01) << currency.word;
        }
        EXPECT_NEAR(workLeft[0] - workLeft[1], workLeft[1] - workLeft[2], 60) << "of a mission to the stars";
        Kill();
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

// A show that was cut short is met again at the next start, and keeps the economy still from the first frame on.
TEST_F(Absences, UseUpTheBoostOfTimeThatIsStillToBeMadeUpFor) {
    OpenWithoutScene();
    Pass(1);
    BoostTime::Current().Restart(5);
    std::optional<engine::Lock::Hold> show = EconomyLoop::isHeldUp.Take();
    Pass(10);
    SaveSystem::SaveGameAndWait();
    Kill();
    clock.PassUtc(engine::Duration::Seconds(600));
    show = EconomyLoop::isHeldUp.Take();
    OpenWithoutScene();
    Pass(10);
    EXPECT_NEAR(EconomyLoop::BoostMinutesLeft() * 60, 10, 0.5) << "ten seconds had a boost, the next ten have none";
}

}   // namespace game
