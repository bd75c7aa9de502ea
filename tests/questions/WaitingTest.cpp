// Does the player see how long they still wait? Whatever takes time has a bar that begins empty, never falls and ends
// full.

#include "beyond/rules/DispatchManager.h"
#include "boosts/boost/BoostViews.h"
#include "boosts/rules/SpecialOfferManager.h"
#include "boosts/sale/SaleButtons.h"
#include "economy/BoostTime.h"
#include "economy/EconomyLoop.h"
#include "economy/TimeManager.h"
#include "economy/UpgradeStatsManager.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"
#include "items/ItemLiterals.h"
#include "nanobots/hud/NanobotButton.h"
#include "nanobots/rules/NanobotClock.h"
#include "prestige/rules/TimeChamberSection.h"
#include "prestige/timechambers/TimeChamberSlider.h"
#include "research/panel/PredictionMatrixActivityBar.h"
#include "save/TimerManager.h"
#include "simulations/nodes/NodeProgressBar.h"
#include "simulations/rules/Bars.h"
#include "stores/rules/Synthesizer.h"
#include "stores/shop/SynthesizerCard.h"
#include "support/AllWorlds.h"
#include "support/Goods.h"
#include "support/worlds/Predicting.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"

namespace game {

namespace {

using engine::Duration;

class Waiting : public AllWorlds {
protected:
    // Looks at the share that is shown, from the first moment to the last.
    static void ExpectToFill(std::string_view name, double seconds, auto&& pass, auto&& shown) {
        constexpr int LOOKS = 10;
        double last = shown();
        EXPECT_LT(last, 0.01) << name << " doesn't begin empty";
        for (int look = 1; look <= LOOKS; ++look) {
            pass(seconds * 0.999 / LOOKS);
            double now = shown();
            EXPECT_GE(now, last) << name << " falls";
            EXPECT_NEAR(now, double(look) / LOOKS, 0.12) << name << " doesn't fill evenly";
            last = now;
        }
        EXPECT_GT(last, 0.99) << name << " doesn't end full";
    }

    // For what goes by the clock on the wall.
    std::function<void(double)> passOutside = [this](double seconds) {
        clock.PassUtc(Duration::Seconds(seconds));
        Pass(1.1, 0.1);
    };
};

// The part of all bars there that is lit.
double ShareLit(const engine::SceneObject& place) {
    float lit = 0, whole = 0;
    for (const engine::Image* bar : place.GetAllInChildren<engine::Image>()) {
        if (bar->object().name != "fill") continue;
        lit += bar->rect().Width() * std::clamp(bar->GetFill().amount, 0.f, 1.f);
        whole += bar->rect().Width();
    }
    return lit / whole;
}

}   // namespace

TEST_F(Waiting, BarsAndMissionsToTheStarsFill) {
    int asked = 0;
    for (const World& world : Worlds()) {
        SCOPED_TRACE(world.Name());
        Enter(world);
        ReachAll();
        engine::SceneObject& sky = engine::world().Active().Add("sky");
        for (ItemInfo* bar : Bars::All()) {
            bar->SetOwned(1);
            BarView view = BarView::Of(*bar);
            Bars::Start(*bar);
            auto pass = [](double seconds) { EconomyLoop::instance().Advance(seconds); };
            ExpectToFill(bar->type, view.cycle, pass, [&] { return BarView::Of(*bar).fill; });
            MeetNeeds(*bar);
            auto& tile = *engine::Template::Find("nodes/NodeProgBarGen").Make(sky).Get<NodeProgressBar>();
            tile.Init(*bar);
            bar->progress = 0;
            Bars::Start(*bar);
            ExpectToFill(bar->type + " in the tree", view.cycle, pass, [&] {
                tile.Refresh();
                return tile.Ring().GetLook().fill;
            });
            tile.object().Destroy();
            bar->SetOwned(0);
            ++asked;
        }
        for (ItemInfo* mission : DispatchManager::All()) {
            if (!DispatchManager::StartMission(*mission, 0)) continue;
            ExpectToFill(mission->type, DispatchManager::DurationOf(*mission), DispatchManager::SkipAheadNodes,
                         [&] { return DispatchManager::ShareDone(*mission); });
            DispatchManager::CancelMission(*mission);
            ++asked;
        }
    }
    EXPECT_GT(asked, 100);
}

TEST_F(Waiting, PredictionsFill) {
    OpenWithoutScene();
    PredictionMatrixResearchManager::playsWithoutFrames = true;
    OwnShards(5);
    for (const auto& holder : PredictionMatrix::HolderDefinitions().first(5))
        for (PredictionMatrixUnitType unit : holder.UnitTypes) {
            ASSERT_TRUE(research().TryStartResearch(unit));
            auto pass = [&](double seconds) { clock.PassUtc(Duration::Seconds(seconds)); };
            ExpectToFill(engine::NameOf(unit), research().GetRemainingTime(unit).Seconds(), pass,
                         [&] { return research().GetProgress(unit); });
        }
}

TEST_F(Waiting, TheBarOfTheMatrixFills) {
    OpenWithoutScene();
    PredictionMatrixResearchManager::playsWithoutFrames = true;
    OwnShards(1);
    engine::SceneObject& matrix = PredictionMatrixActivityBar::AddTo(ui().GetPanelContainer()).object();
    engine::RectOf(matrix).SetSizeDelta({400, 46});
    const engine::Clip& stripes = *matrix.FindDescendant("stripes")->Parent()->Get<engine::Clip>();
    auto predict = [&](double seconds) {
        research().AdvanceActiveResearch(seconds);
        Pass(0.3, 0.1);
    };
    ASSERT_TRUE(research().TryStartResearch(PredictionMatrixUnitType::Entropy));
    Pass(0.3, 0.1);
    ExpectToFill("the bar of the matrix", research().GetActiveResearchTimeToMaximum().Seconds() - 5, predict,
                 [&] { return 1 - stripes.GetMargins().right / engine::RectOf(stripes.object()).Width(); });
}

TEST_F(Waiting, TheSynthesizerFills) {
    OpenWithoutScene();
    "a_varadodiz_drip_unlock"_item->SetOwned(1);
    "a_varadodiz_capacity_1"_item->SetOwned(9);   // it fills in steps
    upgradeStats().MarkStale();
    FreeRiduviInit::Init();
    FreeRiduviInit::ResetTimer();
    const auto& charges =
        *FreeRiduviStore::Add(ui().GetPanelContainer()).object().GetInChildren<Quill::UI::QuillFillBar>();
    ExpectToFill("the synthesizer", FreeRiduviInit::TimeTillMax() * 1.01, passOutside,
                 [&] { return charges.GetFill().amount; });
}

TEST_F(Waiting, TimeChambersFill) {
    OpenWithoutScene();
    engine::SceneObject& column = Look::AddColumn(ui().GetPanelContainer(), "chambers");
    engine::Duration& time = TimeManager::instance().totalTimeCurSim;
    int asked = 0;
    for (const TimeChamberSection& section : TimeChamberSection::All())
        for (ItemInfo* chamber : section.Chambers()) {
            chamber->SetOwned(1);
            time = {};
            TimeChamberSlider& bar = TimeChamberSlider::AddTo(column, *chamber, 0);
            auto pass = [&](double seconds) { time += Duration::Seconds(seconds); };
            ExpectToFill(chamber->type, TimeChamberReading::Of(*chamber).secondsLeft * 1.002, pass, [&] {
                bar.TickUpdate(false);
                return ShareLit(bar.object());
            });
            ++asked;
        }
    EXPECT_GT(asked, 20);
}

TEST_F(Waiting, MetersShowWhatIsLeft) {
    OpenWithoutScene();
    engine::SceneObject& place = ui().GetPanelContainer();
    for (engine::SceneObject* boost : {&UIWatchVideo::AddTo(place).object(), &AdBoostUI::AddTo(place)}) {
        BoostTime::Current().Restart(BoostTime::MaxMinutes());
        Pass(1.1, 0.1);
        ExpectToFill("the boost", BoostTime::MaxMinutes() * 60 - 20, passOutside, [&] { return 1 - ShareLit(*boost); });
    }

    "a_nanobot_0"_item->SetOwned(1);
    engine::SceneObject& nanobots = BoostTimer::AddTo(place).object();
    auto passInside = [&](double seconds) {
        EconomyLoop::instance().Advance(seconds);
        Frame(0.001);
    };
    for (const char* time : {"the nanobots' run", "the nanobots' rest"}) {
        if (boostTimer().state == BoostTimerStates::READY) boostTimer().Trigger();
        else boostTimer().EndRun();
        Frame(0.001);
        ExpectToFill(time, boostTimer().timer, passInside, [&] { return 1 - ShareLit(nanobots); });
    }
}

TEST_F(Waiting, MetersOfOtherWorldsDoSoToo) {
    OpenWithoutScene(SimulationOrigin::Dinosaurs);
    SpecialOfferManager& sales = SpecialOfferManager::GetInstance();
    sales.isInitialized = sales.flashOfferActive = true;
    TimerManager::StartTimer(SpecialOfferManager::CurFlashTimer(), Duration::Seconds(7200));
    SaleButton& sale = SaleButton::AddTo(ui().GetPanelContainer());
    Frame(0.1);
    ExpectToFill("a sale", 7190, passOutside, [&] { return 1 - ShareLit(sale.object()); });

    OpenWithoutScene(SimulationOrigin::Beyond);
    const engine::SceneObject& missions =
        engine::Template::Find("ui/dashboard/Dispatch").Make(ui().GetPanelContainer());
    const engine::SceneObject& speed = *missions.FindDescendant("dispatch boost");
    while (!DispatchBoost::IsFull()) DispatchBoost::AddResearchBoost();
    Pass(1.1, 0.1);
    ExpectToFill("the boost of missions", DispatchBoost::SecondsLeft() - 20, passOutside,
                 [&] { return 1 - ShareLit(speed); });
}

}   // namespace game
