/*
 * Replaces the running world by a new one in two halves. BigResetWithoutTransition settles what
 * the old run has earned, remakes all items and sets isAscending; RebootUniverse hands out the
 * starting money, clears isAscending and lets the new run begin. Between the two, CanReboot
 * answers false. What the player keeps passes through CarriedOver, which copies it from the old
 * items before they are destroyed. Two saved flags lead from the broken chamber to the nanobot
 * tutorial, one after the other.
 */
#include "prestige/rules/RealityReboot.h"

#include "chamber/semblance/rules/SemblanceSuggestion.h"
#include "core/CrashReporter.h"
#include "core/Room.h"
#include "economy/Calculator.h"
#include "economy/Garden.h"
#include "economy/TimeManager.h"
#include "economy/TimeTokens.h"
#include "economy/UpgradeStatsManager.h"
#include "items/ItemDefs.h"
#include "items/ItemLiterals.h"
#include "items/ItemRegistration.h"
#include "nanobots/rules/AutomationManager.h"
#include "online/rules/telemetry/Analytics.h"
#include "prestige/rules/AscensionCanisters.h"
#include "prestige/rules/FirstRebootGate.h"
#include "save/SaveSystem.h"

namespace game {

using enum CategoryType;

namespace {

// Achievements of the first steps, which the player can earn again in every run.
bool StartsAgain(std::string_view id) {
    static const std::set<std::string_view> AGAIN = {
        "achievement_first_money"_id, "achievement_building_blocks_of_life"_id,
        "achievement_earth"_id,       "achievement_soup"_id,
        "achievement_thinking"_id,    "achievement_unlock_ideas"_id,
        "achievement_moon"_id,        "achievement_empire"_id,
        "achievement_philosophy"_id,  "achievement_future_explore"_id,
        "achievement_lunar_base"_id,  "achievement_hello_mars_2"_id,
        "achievement_tut_riduvi"_id};
    return AGAIN.contains(id);
}

// Items of story and progress that are kept although other items of their kind aren't.
bool IsKeptByName(std::string_view id) {
    static const std::set<std::string_view> KEPT = {"glitch_tetrapod"_id,  "gs_beyond_click"_id, "gs_rock_click"_id,
                                                    "gs_explore_click"_id, "item_shark"_id,      "rebirth_entropy"_id,
                                                    "rebirth_idea"_id,     "rebirth_simspeed"_id};
    static const std::set<std::string_view> GATES = {"item_the_rock"_id, "item_the_blackhole"_id,
                                                     "item_exploration_hub"_id};
    return KEPT.contains(id) || GATES.contains(id);
}

// StartsAgain makes exceptions only to the permanent kinds. An item kept by name stays in any
// case, whatever its category.
bool IsKept(const ItemInfo& item) {
    constexpr std::array PERMANENT = {ASCENSION, ACHIEVEMENT, STAT, GLITCH, STORE};
    bool isPermanent = std::ranges::find(PERMANENT, item.category) != PERMANENT.end() || ItemDefs::IsMetaVar(item);
    return (isPermanent && !StartsAgain(item.type)) || IsKeptByName(item.type);
}

// What an item of the new world takes over from the same item of the old one.
struct CarriedOver {
    // Empty for an item that isn't kept: it then has the count that registration and the listeners
    // of OnReset gave it.
    std::optional<BigNumber> owned;
    ItemState state;
    std::optional<double> dVar3;

    explicit CarriedOver(const ItemInfo& item) {
        bool isOfTree = item.IsSoldInTree();
        // Taken before the check for kept items, so that it holds for both sorts. A value of 0
        // isn't carried and leaves the new item's own value alone.
        if (isOfTree && item.dVar3 > 0) dVar3 = item.dVar3;
        if (IsKept(item)) {
            owned = item.BigOwned();
            state = item;
            return;
        }
        state.didShowCutscene = item.didShowCutscene;
        if (isOfTree) {
            state.dVar4 = item.dVar4;
            state.automationLevel = item.automationLevel;
        }
        if (item.type == "tech_singularity"_id || item.type == "k_real_singularity"_id) state.progress = item.progress;
    }
    void To(ItemInfo& item) const {
        if (owned) item.SetOwned(*owned);
        if (dVar3) item.dVar3 = *dVar3;
        // Replaces the whole state. For an item that isn't kept, the fields that the constructor
        // didn't copy go back to their defaults, even if registration has set them.
        static_cast<ItemState&>(item) = state;
    }
};

// Clean ends the old items, so ids and values are copied first and no pointer to an item may be
// held across it. Afterwards each item is looked up by its id, and one that is no longer
// registered is dropped. The carried values come after OnReset and so win over what its listeners
// have set.
void RemakeItems() {
    std::vector<std::pair<std::string, CarriedOver>> carried;
    for (auto& [id, item] : ItemInfo::items())
        if (!item->IsErrorItem()) carried.emplace_back(id, *item);
    ItemInfo::Clean();
    RegisterItems(SimulationOrigin::MainSimulation);
    AssendReset::OnReset.Raise();
    for (auto& [id, what] : carried)
        if (ItemInfo* item = ItemInfo::FindItemOrNull(id)) what.To(*item);
    upgradeStats().MarkStale();   // whoever asked for a figure meanwhile had it counted while nothing was owned
}

}   // namespace

bool AssendReset::CanReboot() {
    // Between two worlds there is no run that could be ended.
    if (Calculator::isAscending) return false;
    if (Calculator::HasPrestigedMainSim()) return AscensionCanisters::HaveEnoughToReboot();
    return FirstRebootGate::CurrentState() == FirstRebootGate::State::Open;
}

bool AssendReset::IsRecommended() {
    return CanReboot() && (!Calculator::HasPrestigedMainSim() || AscensionCanisters::AlertPlayerToReboot());
}

// Has to run before RemakeItems, while the generators of the old world are still owned. Counter
// begins with the gardens in the order of Garden, so one index serves for both enums.
void AssendReset::ArchivePrimarySimGenerators() {
    for (size_t i = 0; i < GARDENS; ++i) {
        ItemInfo::FindItem(ItemDefs::LastRebootGardenLevelStats[i]).SetOwned(upgradeStats().variables()[Counter(i)]);
        ItemInfo::FindItem(ItemDefs::LastRebootGardenIncomeStats[i])
            .SetOwned(Calculator::GardenIncomePerSecond(Garden(i)));
    }
}

void AssendReset::BigResetWithoutTransition() {
    TimeManager::instance().TakeOfflineIncome();   // this income belongs to the run that earned it
    AscensionCanisters::Fill();
    // Rooms hear of the reboot while the old items still exist and before the canisters are
    // emptied.
    Rooms::Call(&Room::beforeReboot);
    AscensionCanisters::Empty();
    Calculator::prestige = Abs(Calculator::HowMuchPrestige());
    // The first run was the player's way in: all that was ever earned is counted from here.
    if (!Calculator::HasPrestigedMainSim()) Calculator::statTotal = 0;
    ArchivePrimarySimGenerators();
    "stat_ascend"_item->ModifyOwned(1);
    Analytics::RebootCurrencies(Calculator::bank().d, Calculator::bank().g, Calculator::GetMainSimPrestigeCount());

    RemakeItems();
    const Cry& bank = Calculator::bank();
    // The first two amounts and the last begin at 0, and the others go along, d without its sign.
    // Since bank refers to the live balance, the new one is put together in full before
    // RestoreBank replaces it.
    Calculator::RestoreBank({0, 0, bank.c, std::abs(bank.d), bank.e, bank.f, bank.g, 0});
    // These three statistics count as seen, however early the player left their first world.
    for (ItemInfo* seen : {&*"stat_dna"_item, &*"stat_fish"_item, &*"stat_ape"_item})
        seen->SetOwned(Max(seen->BigOwned(), 1));
    "stat_time_this_sim"_item->SetOwned(0);
    TimeManager::instance().ResetSimTimer();
    TickController::ResetForReboot();
    // Set before the rooms are told, so that a room which asks CanReboot in afterReboot already
    // gets false.
    Calculator::isAscending = true;
    Rooms::Call(&Room::afterReboot);
    SaveSystem::SaveGame();
}

void AssendReset::RebootUniverse() {
    CrashReporter::Breadcrumb("gameplay", "prestige", std::to_string(Calculator::GetMainSimPrestigeCount()));
    TimeManager::pauseSimTimer = false;
    // The reset has done this once, but time has passed in the reality engine since then. It would
    // otherwise count towards the new run.
    TimeManager::instance().ResetSimTimer();
    TickController::ResetForReboot();
    // The same amount is given in both currencies: 500 means 500 entropy and 500 ideas.
    double start = Calculator::KickstartAmount();
    Calculator::GivePayment(Cry::MakeA(start) + Cry::MakeB(start));
    Calculator::isAscending = false;
    SemblenceSuggestion::Init();   // the new run saves for the best of all that the last purchases have opened
    // Comes after isAscending is cleared, so the nanobots are started in a world that runs.
    // Without a manager there is nobody to tell.
    if (AutomationManager::I) AutomationManager::I->ReceiveStartSimulationTrigger();
    SaveSystem::SaveGame();
}

// Both flags change before the one save, so a restart finds either the chamber or the tutorial
// pending. A second call returns at once and can't bring the tutorial back.
void AssendReset::LeaveBrokenChamber() {
    if (!pendingBrokenChamber) return;
    pendingBrokenChamber = false;
    pendingNanobotTutorial = true;
    SaveSystem::SaveGame();
}

// The flag is cleared and saved in either case. The statistic that makes the tutorial ready is set
// just for a player without the first nanobot.
void AssendReset::HandOverToNanobotTutorial() {
    if (!pendingNanobotTutorial) return;
    pendingNanobotTutorial = false;
    if (!"a_nanobot_0"_item->OwnsAnyAmountOf()) "stat_nanobot_tutorial_ready"_item->SetOwned(1);
    SaveSystem::SaveGame();
}

}   // namespace game
