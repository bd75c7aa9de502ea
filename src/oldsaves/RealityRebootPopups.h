#pragma once

#include "engine/scene/Component.h"
#include "oldsaves/rules/ConversionRewards.h"

namespace game {

// Leads a player whose save was converted to the reality engine, and tells them there what became of their game. It
// also warns of a save that is known to be damaged.
class RealityRebootPopups final : public engine::Component {
public:
    void OnStart() override;

    // --- The panels by themselves, for the debug menu

    // Each is followed by those below it.
    static void ConvertedMetabitsPopup();
    static void UpgradesPopup();
    static void SuggestionPopup();

    static void EndPopup(int purchaseCount);

private:
    static engine::Routine Explain();
    static engine::Routine CheckSaveCorruption();
};

// Warnings about the save itself.
namespace SaveWarnings {

void Trigger_SaveCorruptionAlert();
void Trigger_PostConversionSaveCorruptWarning();
void TryTrigger_PostConversionSaveCorruptWarningOnce();   // once on each device
inline void CheckSaveCorruptionAlert() { TryTrigger_PostConversionSaveCorruptWarningOnce(); }

}   // namespace SaveWarnings

namespace PrimaryMissionStatCompensation {

// Tells the player what their totals have earned them, and pays it when they confirm.
RewardTotals ApplyAndAwaitClaim(std::span<MissionsV2::Mission* const> missions, std::function<void()> onClaimCompleted);
void PlayRewardAnimations(const RewardTotals& totals);

}   // namespace PrimaryMissionStatCompensation

}   // namespace game
