// What the debug menu offers of old saves: the panels by themselves, and the repairs that nothing else starts.

#include "core/DebugAnswer.h"
#include "core/DebugRows.h"
#include "debug/rules/Cheats.h"
#include "missions/rules/MissionController.h"
#include "missions/rules/PrimaryMissionController.h"
#include "oldsaves/RealityRebootPopups.h"
#include "oldsaves/rules/PrimarySimPatching.h"
#include "oldsaves/rules/RealityRebootConversion.h"

namespace game {

namespace {

// The reward is granted first, and the figure that comes back is used for both animations: 50 is
// shown as 50 Varadodiz and 50 logits.
void PayForLevel() {
    double paid = PrimarySimPatching::GrantLegacyLevelTargetConversionRewards();
    PrimaryMissionStatCompensation::PlayRewardAnimations({.Varadodiz = paid, .Logits = paid});
}

void PayOutgrownMissions() {
    PrimaryMissionStatCompensation::ApplyAndAwaitClaim(primaryMissions()->Unit().AllMissions(), {});
}

void CollectOldMissions() {
    MissionController& controller = *MissionController::GetMissionController();
    // Has to be captured before the loop, which overwrites the marks of every mission. Afterwards
    // it could no longer be told which missions were collected just now and are still owed a
    // reward.
    auto rewards = PrimaryMissionConversionRewards::Capture(controller.missionGroups);
    for (Mission& mission : controller.missions()) mission.collected = mission.complete = true;
    rewards.GrantNewlyCollectedRewards();
}

void BuyEngine() {
    int purchases = SimulatedRealityEngine::BuyRealityNodes();
    Cheats::NoteItemsChanged();
    // Comes last, so that the popup appears once the purchases are made and the change of items is
    // noted.
    RealityRebootPopups::EndPopup(purchases);
}

void RepairPurchaseCounts() {
    // The repair itself runs here, as the argument of the message, and returns the count to
    // report. Dropping the message would drop the repair too.
    DebugAnswer::Say("Marked as bought: {}", PrimarySimPatching::Check_DVAR4_Patch());
    Cheats::NoteItemsChanged();
}

void GoBack() {
    // Speaks up only when there is no such save to apply.
    if (!RealityRebootSavePatcher::FetchAndApplyBeforeRealityRebootSave())
        DebugAnswer::Miss("save from before a conversion to go back to");
}

const DebugGroup rows(DebugPage::Saves, "Old saves", [] {
    // Limits a row to the main simulation and closes the menu on a press. Undoing the conversion
    // and repairing the counts are written out below without Closing(), as they may answer with a
    // message and the menu stays open for it.
    auto row = [](const char* label, DebugRow::Action action) {
        return DebugRow::Button(label, std::move(action)).In(SimulationOrigin::MainSimulation).Closing();
    };
    return DebugGroup::Rows{
        row("Conversion panels", RealityRebootPopups::ConvertedMetabitsPopup),
        row("From the second on", RealityRebootPopups::UpgradesPopup),
        row("Only the last", RealityRebootPopups::SuggestionPopup),
        row("Buy engine in order", BuyEngine),
        DebugRow::Button("Undo conversion", GoBack).In(SimulationOrigin::MainSimulation),
        row("Damage warning", SaveWarnings::Trigger_SaveCorruptionAlert),
        row("Test save warning", SaveWarnings::CheckSaveCorruptionAlert),
        DebugRow::Button("Repair purchase counts", RepairPurchaseCounts).In(SimulationOrigin::MainSimulation),
        row("Pay for level", PayForLevel),
        row("Pay outgrown missions", PayOutgrownMissions),
        row("Collect old missions", CollectOldMissions),
        row("Future achievement", PrimarySimPatching::GrantFutureAchievement),
    };
});

}   // namespace

}   // namespace game
