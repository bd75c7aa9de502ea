#include "debug/tools/LockReset.h"

#include "debug/rules/PrimarySimulationLockManager.h"
#include "prestige/reboot/RebootSequence.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIBasePanel.h"

using namespace engine;

namespace game {

namespace {

void ResetToLockLevel() {
    if (!PrimarySimulationLockManager().ResetToCurrentLockLevel()) {
        ui().ShowDecisionPanel("lock_reset_failed", "w_ok");
        return;
    }
    UIBasePanel::CloseAllPanels();
    UIManager::StartupWorld(RebootSequence::GetRebootGeneratorString());
}

void AskToResetToLockLevel() {
    bool isFromBreach =
        PrimarySimulationLockManager().ShouldResetFutureCutscenes(PrimarySimulationLockManager::CurrentTarget());
    ui().ShowDecisionPanel(
        {.headerText = "lock_reset_title",
         .bodyText = isFromBreach ? "lock_reset_future" : "lock_reset_later",
         .buttonParams =
             {{.color = Look::BAD, .text = "w_yes", .onButtonDown = ResetToLockLevel, .closePanelOnButtonDown = true},
              {.color = Look::DISMISS, .text = "w_close", .pushInButton = true}},
         .OKOptionIndex = 1,
         .pause = false,
         .showCloseButton = true,
         .dismissOnBackgroundTouch = true});
}

}   // namespace

void AddLockReset(SceneObject& list) {
    if (PrimarySimulationLockManager::IsOffered())
        Look::AddButton(list, "lock_reset_title", Look::DISMISS, AskToResetToLockLevel);
}

}   // namespace game
