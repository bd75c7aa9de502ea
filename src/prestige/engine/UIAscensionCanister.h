#pragma once

#include "prestige/engine/EngineLook.h"

namespace game {

class MakeItCry;

// A canister on a panel: how far its next fill is, how many fills there were, and what the reboot will pay for them.
// The panel only displays: AscensionCanisters fills the canister.
class UIAscensionCanister final : public engine::Component {
public:
    static UIAscensionCanister& AddTo(engine::SceneObject& column, AscensionCanisters::Type type);

    void ShakeFillText(bool immediate);   // the player has pressed "reboot" with too few fills
    // The first conversion, acted out: three fills become three metabits. The bank isn't touched.
    void DoTutorial();
    static void ShowCompilerPopup(AscensionCanisters::Type type);

    void OnEnable() override;
    void OnFrame() override;

private:
    void Build();
    void UpdateTexts();
    void ShowPay(BigNumber due);
    void ShowGathered(BigNumber gathered);
    engine::Routine Tutorial();

    const EngineLook::Canister* canister = nullptr;
    engine::Ref<engine::Label> metabitsOnRebootText, canisterProgressText, fillsCompletedText, nextFillEarnAmountText;
    engine::Ref<engine::Image> bar;
    engine::Ref<MakeItCry> drips;
    double shownFills = 0;
    BigNumber shownBits, shownGathered;
    bool ascensionRoutineRunning = false;
    engine::Tween counting, gathering, swelling, flashing;
};

// Moves a bar a step towards a canister's fill. After a fill it first runs full, and starts again; true at that moment.
bool FollowFill(float& shown, double& shownFills, AscensionCanisters::Type type);
// What the next fill has, and what it asks for: "1.50 M / 2.50 M" behind the sign of its currency.
std::string WayToNextFill(const EngineLook::Canister& canister, BigNumber gathered);
// What the next fill adds to the reboot's pay. Nobody is paid parts of a bit, so none are shown.
std::string PayOfNextFill(AscensionCanisters::Type type);

}   // namespace game
