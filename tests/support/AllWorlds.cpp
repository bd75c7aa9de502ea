#include "support/AllWorlds.h"

#include "boosts/rules/Boost.h"
#include "core/Currencies.h"
#include "core/GameScene.h"
#include "core/Simulation.h"
#include "economy/TapIncome.h"
#include "economy/UpgradeStatsManager.h"
#include "engine/canvas/Pointers.h"
#include "events/rules/EventSchedule.h"
#include "items/ItemIncome.h"
#include "nanobots/rules/AutomationManager.h"
#include "nanobots/rules/NanobotUpgradeStats.h"
#include "simulations/rules/Bars.h"
#include "stores/rules/Synthesizer.h"
#include "ui/Turns.h"
#include "ui/panels/UIBasePanel.h"

namespace game {

std::vector<AllWorlds::World> AllWorlds::Worlds() {
    using enum SimulationOrigin;
    StartProgram();   // it knows the events
    std::vector<World> worlds = {{MainSimulation, ""}, {Dinosaurs, ""}, {Beyond, ""}};
    for (const std::string& event : LteServer::EventTurn()) worlds.push_back({Event, event});
    return worlds;
}

std::vector<AllWorlds::World> AllWorlds::Simulations() {
    std::vector<World> worlds = Worlds();
    worlds.resize(4);
    return worlds;
}

void AllWorlds::Enter(const World& world) {
    StartProgram();
    Simulation::Start(world.simulation, world.event);
}

std::vector<ItemInfo*> AllWorlds::Earners() {
    std::vector<ItemInfo*> earners = Bars::All();
    for (auto& [id, item] : ItemInfo::items())
        if (item->IsGenerator() && item->nodeType != NodeType::PROGRESS_BAR && item->nodeType != NodeType::MANAGER)
            earners.push_back(item);
    return earners;
}

void AllWorlds::ReachAll() {
    for (auto [id, owned] : {std::pair("stat_total_player_level", 300),
                             {"stat_ascend", 10},
                             {"a_ascension", 1},
                             {"stat_dino_rank", 50},
                             {"stat_beyond_rank", 30}})
        if (ItemInfo* item = ItemInfo::FindItemOrNull(id)) item->SetOwned(owned);
}

void AllWorlds::Arrive(SimulationOrigin simulation) {
    OpenWithoutScene();   // where the synthesizer and nanobots are sold
    for (const char* id : {"a_varadodiz_drip_unlock", "a_varadodiz_capacity_1", "a_nanobot_0"}) Item(id).SetOwned(1);
    SaveAndKill();
    auto ownEarners = [] {
        for (ItemInfo* item : Earners()) item->SetOwned(1);
    };
    if (simulation != SimulationOrigin::Event) {
        OpenWithoutScene(simulation);
        ReachAll();
        ownEarners();
        SaveAndKill();
    }
    Open(simulation);
    if (simulation == SimulationOrigin::Event) ownEarners();
    Calculator::CallOnUpdate();
    PassTitle();
    Pass(2, 0.1);
    ClearStage();
    ADBoostButton::UseFreeBoost();
}

void AllWorlds::ClearStage() {
    UIBasePanel::CloseAllPanels();
    Frame(0.5);
    for (int i = 0; i < 60 && !IsPlayerFree(); ++i) {
        GoOn(true);
        Frame(0.5);
    }
}

std::vector<AllWorlds::Figure> AllWorlds::ReckonIncomes() {
    upgradeStats().MarkStale();
    Calculator::SetRateCache();
    Calculator::CalculateBoost();
    using Fleet = NanobotUpgradeStats;
    std::vector<Figure> figures = {{"number", "nanobots", AutomationManager::GetTotalNanobots()},
                                   {"taps", "nanobots", Fleet::GetTapRatePerSecond()},
                                   {"strength", "nanobots", Fleet::GetTapPowerScale()},
                                   {"run", "nanobots", Fleet::GetActiveDurationSeconds()},
                                   {"rest", "nanobots", Fleet::GetNanobotResetTimer_Seconds()},
                                   {"purchases", "nanobots", Fleet::GetGeneratorBuyCount()},
                                   {"choice", "nanobots", Fleet::GetBuyTickDurationSeconds()},
                                   {"way", "nanobots", Fleet::GetConfiguredBuyTravelDurationSeconds()},
                                   {"capacity", "the synthesizer", FreeRiduviInit::riduviMaxTicks()},
                                   {"cycle", "the synthesizer", FreeRiduviInit::timePerCharge()}};
    for (int i = 0; i < int(Stat::COUNT); ++i)
        figures.push_back({"value", std::string(engine::NameOf(Stat(i))), upgradeStats()[Stat(i)]});
    for (const ItemInfo* item : Earners()) {
        figures.push_back({"price", item->type, Cry::FirstNonZeroTerm(item->cost())});
        if (item->nodeType != NodeType::PROGRESS_BAR) {
            figures.push_back({INCOME, item->type, Cry::FirstNonZeroTerm(item->incomeRate())});
            continue;
        }
        ReadSpeed(*item);
        BigNumber payment = Cry::FirstNonZeroTerm(item->ProgressBarCompletePaymentForAmount(1));
        figures.push_back({INCOME, item->type, payment / item->GetClock()});
        figures.push_back({"automation", item->type, item->readIncomeMultiplier() > 0});
    }
    for (const Currency& currency : CurrenciesOf(GameScene::Simulation()))
        figures.push_back({INCOME, fmt::format("taps for {}", currency.word), TapIncome::ValueOf(currency.type)});
    return figures;
}

std::vector<AllWorlds::Figure> AllWorlds::ReckonAll() {
    std::vector<Figure> figures = ReckonIncomes();
    for (auto& [id, item] : ItemInfo::items()) {
        // Statistics grow with time, and a start also marks the story's glitches for what is owned.
        if (item->category == CategoryType::STAT || item->category == CategoryType::GLITCH) continue;
        figures.push_back({"number", id, item->BigOwned()});
        figures.push_back({"lock", id, item->locked()});
        figures.push_back({"price", id, Cry::FirstNonZeroTerm(item->cost())});
    }
    return figures;
}

void AllWorlds::GoOn(bool isSkipping) {
    if (isSkipping)
        for (const char* way : {"skip", "blocker", "claim_all"}) engine::Press(way);
    for (const char* way : {"accept", "dialogue", "prize", "reward", "w_new_life_confirm", "w_ok"})
        if (engine::Press(way)) return;
}

}   // namespace game
