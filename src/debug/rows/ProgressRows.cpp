/*
 * Fills the Progress page of the debug menu with groups for items, ranks, timers and travel
 * between scenes. The groups are constants in an unnamed namespace, so building them hands the
 * menu a page, a title and a function that returns the rows. A row made with Cheat runs its action
 * and then calls Cheats::NoteItemsChanged, while a plain Row::Button runs the action alone. An
 * action behind a plain button therefore has to announce changed items itself, as GiveMeNextRank
 * does.
 */
#include "core/Constants.h"
#include "core/GameScene.h"
#include "debug/rows/Rows.h"
#include "debug/tools/CompletionTimers.h"
#include "debug/tools/TimerList.h"
#include "dinosaurs/RankDisplay.h"
#include "events/rules/EventRun.h"
#include "game/rules/StoryUnlocks.h"
#include "items/ItemEffectText.h"
#include "items/ItemLiterals.h"
#include "missions/ranks/RankHud.h"
#include "missions/rules/PrimaryMissionController.h"
#include "rewards/boxes/LootBoxController.h"
#include "save/TimerManager.h"
#include "ui/UIManager.h"

using namespace engine;

namespace game::DebugTables {

namespace {

// Gives the next rank without its missions. In the main simulation, which has no ranks, it gives one of the dinosaurs'.
void GiveMeNextRank() {
    // The active world's name is read after EnhanceSimulation has run, so the loading step gets
    // the world that is active at that point.
    if (GameScene::IsEventScene()) {
        EventRun::EnhanceSimulation();
        UIManager::LoadEnhanceSimulation(world().Active().Name());
    } else if (GameScene::IsMainSim()) {
        "stat_dino_rank"_item->ModifyOwned(1);
        // The rank is an owned item here, so raising its count does not by itself run what hangs
        // on it. The reptile check and the notice are called by hand, because this row is not
        // wrapped by Cheat.
        CheckReptileUnlock();
        Cheats::NoteItemsChanged();
    } else {
        // Nothing is changed here: the rank-up is left to whoever listens to this event.
        UIRank::OnRankUpWanted.Raise();
    }
}

// Needs no notice of its own, since its row is made with Cheat.
void AddShark() {
    "item_shark"_item->ModifyOwned(1);
    DebugAnswer::Say("Adding 1 shark");
}

// Logs a line for each upgrade of the reality engine, in parts that a viewer of logs shows whole.
void PrintAscensionDescriptions() {
    // Counts items, not characters. With 400 matching items the log gets parts of 151, 151 and 98.
    constexpr int PART = 151;
    std::string lines;
    int count = 0;
    for (const auto& [id, item] : ItemInfo::items()) {
        // Skipped before the count, so items of other categories do not fill up a part.
        if (item->category != CategoryType::ASCENSION) continue;
        lines += fmt::format("{}\t{}\t{}\t{}\n", id, item->DisplayName(), GetEffectText(*item, false, true),
                             item->Description());
        // The exchange hands the gathered text to the log and empties the string for the next part
        // in one step.
        if (++count % PART == 0) LogInfo("{}", std::exchange(lines, ""));
    }
    // Logs what has gathered since the last full part.
    LogInfo("{}", lines);
}

const DebugGroup items(DebugPage::Progress, "Items", []() -> Rows {
    return {Cheat("One of everything", Cheats::UnlockAll),
            Cheat("One of what is missing", Cheats::UnlockMissing),
            Cheat("All herds and cards", Cheats::UnlockByNodeType).In(DINOSAURS),
            Cheat("Rank 50 with its herds", Cheats::UnlockDinosaurEnd).In(DINOSAURS),
            Cheat("All bodies and cards", Cheats::BeyondUnlockAll).In(BEYOND),
            Cheat("Up to culture", Cheats::UnlockCulture).In(MAIN),
            Cheat("Up to the ending", Cheats::UnlockEnding).In(MAIN),
            Cheat("Up to Mars", Cheats::UnlockMars).In(MAIN),
            Cheat("One more shark", AddShark).In(MAIN),
            Row::Button("Delete sharks", Cheats::DeleteSharks).In(MAIN),
            Cheat("Mammals of the reboots", CheckMammalUnlock).In(MAIN),
            Logging("Log the engine's items", PrintAscensionDescriptions).In(MAIN),
            Row::Button("A loot box", [] { LootBoxController::ShowLootboxCutscene("stone"); }).In(DINOSAURS).Closing()};
});

// Next rank is a plain button because only one of its three branches changes items directly, and
// that branch gives the notice itself.
const DebugGroup ranks(DebugPage::Progress, "Missions and ranks", []() -> Rows {
    return {Row::Button("Next rank", GiveMeNextRank).Closing(),
            Cheat("All ranks", Cheats::UnlockAllRanks),
            Row::Button("Complete next missions", Cheats::CompleteNextMissionGroup).In({BEYOND, EVENT}),
            Row::Switch("Skip Missions", Constants::SkipMissions),
            Row::Switch("Mark hard missions", PrimaryMissionController::ShowHardMissionLabels).In(MAIN),
            Row::Button("Prestige", ResetDinoPrestige).In(DINOSAURS).Closing(),
            Row::Button("Ask to prestige", AskToResetDinoPrestige).In(DINOSAURS).Closing(),
            Row::Button("Ask to reset", AskToResetDinoProgress).In(DINOSAURS).Closing()};
});

// A switch takes either the setting itself or a pair of functions, one that reads the state and
// one that flips it.
const DebugGroup timers(DebugPage::Progress, "Time", []() -> Rows {
    return {Row::Button("Restart all timers", TimerManager::CompleteTimers),
            Row::Switch("List of timers", TimerList::IsShown, TimerList::Toggle),
            Row::Switch("Time to afford", CompletionTimers::debugShowCompletionTimers).In(MAIN),
            Row::Switch("Always Show Earnings/Sec", Constants::AlwaysShowEarningsPerSec)};
});

const DebugGroup places(DebugPage::Progress, "Ways to other scenes", []() -> Rows {
    return {Row::Button("To the main simulation", UIManager::ExitCurrentSceneAndLoadMain).Closing(),
            Row::Button("To the dinosaurs", UIManager::EnterLteScene).Closing(),
            Row::Button("To the lounge", UIManager::EnterLoungeScene).Closing(),
            Row::Button("To the Beyond", UIManager::EnterBeyond).Closing()};
});

}   // namespace

}   // namespace game::DebugTables
