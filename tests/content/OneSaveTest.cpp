// The whole game in one save, as one person plays it.

#include "achievements/rules/AchievementClaims.h"
#include "chamber/rules/ChamberGlitches.h"
#include "chamber/rules/FutureBreach.h"
#include "chamber/semblance/rules/SemblanceSuggestion.h"
#include "core/GameScene.h"
#include "dinosaurs/rules/Dinosaurs.h"
#include "economy/Calculator.h"
#include "economy/EconomyLoop.h"
#include "economy/TapIncome.h"
#include "economy/UpgradeStatsManager.h"
#include "items/ItemInfo.h"
#include "missions/rules/PrimaryMissionController.h"
#include "nanobots/rules/AutomationManager.h"
#include "nanobots/rules/NanobotUpgradeStats.h"
#include "prestige/rules/AscensionCanisters.h"
#include "rewards/rules/DailyRewards.h"
#include "rewards/rules/DailySynthesis.h"
#include "save/SaveSystem.h"
#include "simulations/rules/Worlds.h"
#include "social/rules/boards/SegLeaderboardValues.h"
#include "social/rules/boards/SegmentedLeaderboardManager.h"
#include "social/rules/boards/SegmentedLeaderboardPrizeCheck.h"
#include "stores/rules/Artifacts.h"
#include "stores/rules/ModuleShelf.h"
#include "stores/rules/Synthesizer.h"
#include "support/players/Planned.h"
#include "support/players/Reach.h"
#include "support/players/SomebodyWhoPlays.h"
#include "support/players/Stargazer.h"
#include "support/players/WithoutFrames.h"
#include "support/worlds/InEvent.h"

namespace game {
namespace {

using enum SimulationOrigin;

// When the player first met things, in days, by the names of pace.txt.
class Chronicle {
public:
    std::map<std::string, double> notes;

    double Days() const { return (engine::clocks().Utc() - beganAt).Seconds() / 86400; }
    bool Knows(std::string_view name) const { return notes.contains(std::string(name)); }
    bool NoteFirst(const std::string& name) { return notes.emplace(name, Days()).second; }
    void NoteMost(const std::string& name, double value) { notes[name] = std::max(notes[name], value); }
    void NoteLeast(const std::string& name, double value) {
        notes[name] = std::min(notes.emplace(name, value).first->second, value);
    }

private:
    engine::TimePoint beganAt = engine::clocks().Utc();
};

// Measures whether reboots pay: how long it takes until ideas flow again as before.
class IncomeAfterReboots {
public:
    explicit IncomeAfterReboots(Chronicle& chronicle) : chronicle(chronicle) {}

    bool IsSetBack() const { return setBackAt.has_value(); }

    void Follow() {
        // Once the engine has sold all it has, a run needs no end.
        if (SemblenceSuggestion::entropySug() || SemblenceSuggestion::ideaSug())
            chronicle.NoteMost("longest_run", chronicle.Days() - runBeganAt);
        if (std::exchange(reboots, Calculator::GetMainSimPrestigeCount()) != reboots) {
            runBeganAt = chronicle.Days();
            if (!setBackAt) setBackAt = chronicle.Days(), incomeToRegain = income;
        }
        income = Calculator::CalculateAddedIncome(1).b;
        chronicle.notes["reboots"] = reboots;
        if (!setBackAt) return;
        chronicle.NoteMost("longest_climb_back", chronicle.Days() - *setBackAt);
        if (income < incomeToRegain) return;
        daysSetBack += chronicle.Days() - *std::exchange(setBackAt, std::nullopt);
        chronicle.notes["climb_back"] = daysSetBack / reboots;
    }

private:
    Chronicle& chronicle;
    int reboots = 0;
    double runBeganAt = 0, daysSetBack = 0;
    std::optional<double> setBackAt;
    BigNumber income, incomeToRegain;
};

// The ideas from nanobots' taps, as a part of those from generators. It is averaged over a run of the nanobots and
// their rest. They tap both currencies in turn.
double NanobotsAgainstGenerators() {
    using Stats = NanobotUpgradeStats;
    BigNumber generators = Calculator::CalculateAddedIncome(1).b;
    if (generators <= 0) return 0;
    double taps = AutomationManager::GetTotalNanobots() * Stats::GetTapRatePerSecond() / 2;
    double run = Stats::GetActiveDurationSeconds(), atWork = run / (run + Stats::GetNanobotResetTimer_Seconds());
    double secondsPerTap = (TapIncome::ValueOf(CurrencyType::IDEA) / generators).ToDouble();
    return secondsPerTap * Stats::GetTapPowerScale() * taps * atWork;
}

class PlayThroughOneSave : public InEvent {
protected:
    static constexpr double HOUR = 3600;

    void PlayToTheEnd(double mostDays);
    // Tests what was measured against the plan: all of it, or these lines.
    void ExpectAsPlannedInWeeks(const std::vector<std::string>& names = {});

    bool visitsOtherWorlds = true;
    SomebodyWhoPlays player;
    std::unique_ptr<Chronicle> chronicle;
    std::map<std::string, double> varadodiz;   // by source

private:
    void LookIn();
    void PlayMain(double seconds);
    void PlayElsewhere(SimulationOrigin world);
    void FindPlaceOnTheBoard();
    void LetNanobotsBuyBack();
    void NoteProgress();
    void NotePurchase(const ItemInfo& item);
    void NoteWhatIsNew();
    void NoteNews() { daysWithNews.insert(int(chronicle->Days())); }
    void ClaimWhatIsDue();
    void ClaimAchievements();
    void ChooseModules();
    void TryWhatIsForSale();
    void Earn(const std::string& source, const std::function<void()>& act) {
        double before = Calculator::bank().c;
        act();
        varadodiz[source] += Calculator::bank().c - before;
    }

    SomebodyWhoLooksIn amongDinosaurs, inEvents;
    Stargazer inTheBeyond;
    std::optional<IncomeAfterReboots> reboots;
    bool isWorthIt = false;   // whether the present visit was worth while
    int lastDay = 0;
    std::set<int> daysWithNews;   // days on which the player met something for the first time

    std::set<std::string> modules;   // those that the player could have bought with Varadodiz
    double paidForModules = 0;
    bool areModulesTried = false;
    std::set<std::pair<std::string, int>> tried;   // what was for sale, and in which month
};

// The limits hold whatever the dice throw: --gtest_random_seed=5 plays another life, and ./bench luck plays eight.
void PlayThroughOneSave::PlayToTheEnd(double mostDays) {
    engine::random().Seed(uint64_t(std::max(GTEST_FLAG_GET(random_seed), 1)));
    clock.StartAt(engine::TimePoint::Date(2026, 1, 1) + engine::Duration::Seconds(18 * HOUR));
    chronicle = std::make_unique<Chronicle>();
    reboots.emplace(*chronicle);
    engine::ScopedConnection purchases =
        Calculator::OnPurchase.Connect([this](const Purchase& purchase) { NotePurchase(*purchase.item); });
    engine::ScopedConnection claims = MissionsV2::PrimaryMissionRuntime::OnMissionClaimed.Connect(
        [this](auto&, auto) { isWorthIt = true, NoteNews(); });
    player.afterEachStep = [this] { NoteProgress(); };
    amongDinosaurs.alsoDoes = [] {
        if (Dinosaurs::AreMissionsDone() && ItemInfo::GetCurrentRank() < Dinosaurs::LAST_RANK) Dinosaurs::RankUp();
    };

    GoOnline();
    PlayMain(3 * HOUR);
    player.glance = 20;
    for (int visits = 0; chronicle->Days() < mostDays && !chronicle->Knows("s_limit_of_knowledge"); ++visits) {
        Close();
        clock.PassUtc(engine::Duration::Seconds((visits % 4 == 0 ? 12 : 4) * HOUR));
        GoOnline();
        LookIn();
    }
}

void PlayThroughOneSave::LookIn() {
    isWorthIt = false;
    ComeBack();
    PlayMain(SomebodyWhoLooksIn::VISIT);
    std::vector<SimulationOrigin> open;
    for (SimulationOrigin world : {Dinosaurs, Beyond, Event})
        if (visitsOtherWorlds && IsWorldOpen(world)) open.push_back(world);
    for (SimulationOrigin world : open) PlayElsewhere(world);
    if (chronicle->Knows("k_optimized_human")) return;
    chronicle->notes["dead_visits"] += !isWorthIt;
    if (int today = int(chronicle->Days()); std::exchange(lastDay, today) < today)
        chronicle->notes["days_without_news"] += !daysWithNews.contains(today - 1);
}

void PlayThroughOneSave::PlayMain(double seconds) {
    Earn("main", [&] { player.Play(seconds); });
    player.SpendSmallChange();
    ClaimWhatIsDue();
    ClaimAchievements();
    ChooseModules();
    TryWhatIsForSale();
}

void PlayThroughOneSave::PlayElsewhere(SimulationOrigin world) {
    if (world == Event && LteServer::state() != LteServer::EventServerState::ACTIVE) return;
    ASSERT_TRUE(SaveSystem::SaveBeforeLeaving());
    Simulation::Start(world, world == Event ? LteServer::lte()->id : "");
    ComeBack();
    auto [name, visitor] = world == Dinosaurs ? std::pair{"dinosaurs", &amongDinosaurs}
                           : world == Beyond  ? std::pair{"beyond", static_cast<SomebodyWhoLooksIn*>(&inTheBeyond)}
                                              : std::pair{"events", &inEvents};
    auto prizes = [] { return std::pair(ItemInfo::GetCurrentRank(), Missions().currentRank().collected); };
    auto before = prizes();
    Earn(name, [&, visitor = visitor] { visitor->Play(SomebodyWhoLooksIn::VISIT); });
    isWorthIt |= prizes() != before;
    ClaimAchievements();
    NoteWhatIsNew();
    if (world == Event) FindPlaceOnTheBoard();
    else if (chronicle->NoteFirst(fmt::format("rank_{}_of_{}", ItemInfo::GetCurrentRank(), name))) NoteNews();
}

// Looks at the board: the service finds a group for a player who has scored, and takes the score. It doesn't once the
// event has ended.
void PlayThroughOneSave::FindPlaceOnTheBoard() {
    SegmentedLeaderboardManager& board = *SegmentedLeaderboardManager::instance();
    if (board.GetScore() >= SegLeaderboardValues::leastScore && !EventRun::IsOver())
        PassUntil([&] { return board.IsReady(); });
}

void PlayThroughOneSave::ExpectAsPlannedInWeeks(const std::vector<std::string>& names) {
    engine::DataFile plans = PlannedPace();
    for (const engine::DataNode& plan : std::ranges::find(plans, "weeks", &engine::DataNode::Key)->Children())
        if (names.empty() || std::ranges::count(names, plan.Key())) ExpectAsPlanned(plan, chronicle->notes);
}

// -- What the player met

// A purchase makes a visit worth while if it is new, or adds a hundredth to an income.
void PlayThroughOneSave::NotePurchase(const ItemInfo& item) {
    bool isNew = chronicle->NoteFirst(item.type);
    if (isNew) NoteNews();
    if (isWorthIt || !GameScene::IsMainSim() || (isWorthIt = isNew || !item.IsGenerator())) return;
    auto [currency, own] = Cry::SelectSingle(item.incomeRate());
    isWorthIt = own * 100 >= Calculator::CalculateAddedIncome(1).GetField(currency);
}

// Not all new things are bought: missions and boxes bring some.
void PlayThroughOneSave::NoteWhatIsNew() {
    for (auto& [id, item] : ItemInfo::items())
        if (item->IsSoldInTree() && item->OwnsAnyAmountOf() && chronicle->NoteFirst(id)) NoteNews();
}

void PlayThroughOneSave::NoteProgress() {
    for (auto [name, world] : {std::pair{"dinosaurs", Dinosaurs}, {"events", Event}, {"beyond", Beyond}})
        if (IsWorldOpen(world)) chronicle->NoteFirst(name);
    if (primaryMissions()->IsValidationReady() && chronicle->NoteFirst("validation"))
        EXPECT_EQ(ChamberGlitches::GetCompletedTerminusNodes(), ChamberGlitches::GetGlitchDictSize());
    if (FutureBreach::IsPostFutureBreach()) chronicle->NoteFirst("crash");
    if (Calculator::isAscending) return;
    LetNanobotsBuyBack();
    reboots->Follow();
    if (reboots->IsSetBack() || chronicle->Knows("k_optimized_human")) return;
    chronicle->NoteMost("nanobots", NanobotsAgainstGenerators());
    if (!chronicle->Knows("k_future_exploration"))
        chronicle->NoteMost("nanobots_at_first", NanobotsAgainstGenerators());
}

// -- Nanobots

// Watches the run with which nanobots greet a new world, and lets them buy what the last one had.
void PlayThroughOneSave::LetNanobotsBuyBack() {
    constexpr double FRAME = 0.1, UNTIL_THEY_ARE_SET_UP = 3;   // the latter in days
    if (!AutomationManager::nanobotsTriggeredByAutoStart) return;
    AutomationManager& fleet = *AutomationManager::I;
    fleet.SetAllNanobotsBuying(true);
    while (AutomationManager::nanobotsTriggeredByAutoStart) {
        EconomyLoop::instance().Advance(FRAME);
        PassWithoutFrames(FRAME);
    }
    fleet.SetAllNanobotsBuying(false);

    double owned = 0, left = 0;   // what is left could be paid, or so could what it needs
    for (auto& [id, item] : ItemInfo::items()) {
        if (!item->IsSoldInTree() || item->TimesBought() <= 0) continue;
        if (item->OwnsAnyAmountOf()) ++owned;
        else if (item->cost() <= Calculator::bank()) ++left;
    }
    if (chronicle->Days() >= UNTIL_THEY_ARE_SET_UP) chronicle->NoteLeast("bought_back", owned / (owned + left));
}

// -- What is bought brings something

// The most by which an item raises an income, a click or what a reboot pays.
double GainOf(ItemInfo& item) {
    using enum AscensionCanisters::Type;
    auto measure = [&item](double owned) {
        item.SetOwned(owned);
        upgradeStats().MarkStale();
        Cry income = Calculator::CalculateAddedIncome(1, true);
        return std::array{income.a,
                          income.b,
                          TapIncome::ValueOf(CurrencyType::ZEZ),
                          TapIncome::ValueOf(CurrencyType::IDEA),
                          AscensionCanisters::BitsOfNextFill(Entropy),
                          AscensionCanisters::BitsOfNextFill(Idea)};
    };
    double owned = item.owned(), gain = 0;
    auto before = measure(0);
    for (size_t i = 0; auto after : measure(1)) gain = std::max(gain, (after / before[i++]).ToDouble());
    measure(owned);
    return gain;
}

// Artifacts and upgrades in steps must be felt as soon as they are for sale, and still in each later month.
void PlayThroughOneSave::TryWhatIsForSale() {
    constexpr int MONTH = 30;
    if (reboots->IsSetBack()) return;
    auto tryOut = [this](ItemInfo& item) {
        if (!tried.emplace(item.type, int(chronicle->Days()) / MONTH).second) return;
        EXPECT_GE(GainOf(item), 1.01) << item.type << " on day " << chronicle->Days();
    };
    for (bool isCubeStore : {false, true}) {
        for (ItemInfo* artifact : Artifacts::Listed(isCubeStore)) {
            ItemInfo* tile = Artifacts::GetArtifactNodeInCurrentScene(*artifact);
            if (tile && !Artifacts::IsLocked(*artifact)) tryOut(*tile);
        }
    }
    // What costs 1 a step may lift a garden that soon hardly counts.
    for (ItemInfo* upgrade : ModuleShelf::Stackable().Available())
        if (upgrade->baseCost.c > 1) tryOut(*upgrade);
}

// -- Varadodiz

void PlayThroughOneSave::ClaimWhatIsDue() {
    if (!Calculator::HasPrestigedMainSim()) return;
    DailyRewards::instance().CheckRewards();
    Earn("calendar", [] { DailyRewards::instance().ClaimPrize(); });
    Earn("daily synthesis", [] { DailyRiduviManager::Collect(false); });
    Earn("synthesizer", [] {
        if (FreeRiduviInit::IsReady()) FreeRiduviInit::Claim();
    });
    SegmentedLeaderboardPrizeCheck& board = *SegmentedLeaderboardPrizeCheck::instance();
    PassUntil([&] { return board.prizeCollectReady || !board.canCollectPrize; });
    Earn("boards", [&] { board.GivePrize(); });
}

void PlayThroughOneSave::ClaimAchievements() {
    Earn("achievements", [] {
        for (auto& [id, item] : ItemInfo::items()) {
            auto section = AchievementClaims::SectionOf(*item);
            if (section && AchievementClaims::IsShownHere(*section)) AchievementClaims::Claim(*item);
        }
    });
}

// The player buys no module, but each one that they could have bought counts.
void PlayThroughOneSave::ChooseModules() {
    constexpr int LATE = 34;   // by then, each currency comes from one garden above all
    if (ItemInfo::GetSimLevel() >= LATE && !reboots->IsSetBack() && !std::exchange(areModulesTried, true))
        for (ItemInfo* module : ModuleShelf::OneTime().Available()) EXPECT_GE(GainOf(*module), 1.1) << module->type;
    for (const ItemInfo* module : ModuleShelf::OneTime().Available()) {
        double price = Calculator::PriceOf(*module, 1).c;
        if (modules.contains(module->type) || Calculator::bank().c < paidForModules + price) continue;
        modules.insert(module->type);
        paidForModules += price;
    }
    chronicle->notes["modules"] = double(modules.size());
    chronicle->NoteMost("weeks_without_module", std::floor(chronicle->Days() / 7) - double(modules.size()));

    double allModules = 0;
    for (const StoreTable::ModuleRow& row : ModuleShelf::OneTime().Rows())
        for (const StoreTable::Module& module : row.modules) allModules += ItemInfo::FindItem(module.id).baseCost.c;
    chronicle->notes["part_of_modules"] = Calculator::bank().c / allModules;

    double allArtifacts = 0;
    for (const auto& [id, item] : ItemInfo::items())
        if (Artifacts::SectionOf(*item) && !Artifacts::CostsVaradodiz(*item))
            allArtifacts += item->baseCost.a.ToDouble();
    chronicle->notes["part_of_artifacts"] = Artifacts::GetDurireItemInfo().owned() / allArtifacts;
}

}   // namespace

TEST_F(PlayThroughOneSave, GoesAsPlannedFromTheFirstMoleculeToTheEndOfTheBeyond) {
    PlayToTheEnd(150);
    std::map<std::string, double>& notes = chronicle->notes;
    notes["crash_to_shard"] = notes["k_future_space"] - notes["crash"];
    notes["days_of_dinosaurs"] = notes["rank_50_of_dinosaurs"] - notes["dinosaurs"];
    notes["days_of_beyond"] = notes["s_limit_of_knowledge"] - notes["beyond"];

    ExpectEverythingWithinReach(notes);
    for (const auto& [source, amount] : varadodiz) fmt::print("Varadodiz of {}: {:.0f}\n", source, amount);
    ExpectAsPlannedInWeeks();
}

TEST_F(PlayThroughOneSave, RebootsStayWorthItForWhoeverLeavesTheOtherWorldsAlone) {
    visitsOtherWorlds = false;
    PlayToTheEnd(20);
    ExpectAsPlannedInWeeks({"longest_run", "climb_back", "longest_climb_back"});
}

TEST_F(PlayThroughOneSave, RebootsAreAdvisedToWhoeverBuysTheDearestFirst) {
    visitsOtherWorlds = false;
    player.buysTheDearestFirst = true;
    PlayToTheEnd(25);
    EXPECT_LE(chronicle->notes["longest_run"], 5);
}

}   // namespace game
