/*
 * Builds the panels for going back to the end of a rank, and the check that can announce and apply
 * a forced reset. Control passes through two panels: the first collects a rank, its button opens a
 * confirmation for that rank, and the confirmation's button makes the jump. The forced way asks
 * nothing; it shows a notice and leaves the reset to the save controller.
 */
#include "debug/saves/BeyondJumpUI.h"

#include "beyond/rules/Beyond.h"
#include "debug/rules/BeyondJumpSaves.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game::BeyondJumpUI {

namespace {

using Jumps = BeyondJumpSaveController;

std::string CaptionOf(int rank) { return fmt::format("End of Rank {}", rank); }

UIDecisionPanelParams JumpPanel(std::optional<std::string> body) {
    return {.headerText = "Beyond Jump",
            .bodyText = std::move(body),
            .spriteURL = "ui/sky/garden",
            .spriteHeight = 100,
            .pause = false,
            .showCloseButton = true,
            .dismissOnBackgroundTouch = true};
}

UIDecisionPanelButtonParams JumpButton(std::function<void()> action, bool closes) {
    return {.color = Look::PREMIUM,
            .text = "Jump!",
            .onButtonDown = std::move(action),
            .closePanelOnButtonDown = closes,
            .placeInRow = true,
            .height = 80};
}

void ShowConfirmation(int rank) {
    ui().ShowDecisionPanel(
        {.headerText = "Proceed to Jump?",
         .bodyText = fmt::format("All that you have done in the Beyond since the {} is lost.", CaptionOf(rank)),
         .buttonParams = {JumpButton([rank] { Jumps::JumpTo(rank); }, true)},
         .pause = false,
         .showCloseButton = true,
         .dismissOnBackgroundTouch = true});
}

}   // namespace

void ShowJumpPanel() {
    std::vector<int> ranks = Jumps::OfferedRanks();
    if (ranks.empty()) return void(ui().ShowDecisionPanel(JumpPanel("The jump feature will be available on Rank 18.")));

    // Shared by the list's handler and the button, which both outlive this function. It starts
    // with the first rank, so the button has a valid choice even if the list is never touched.
    auto jumpNum = std::make_shared<int>(ranks.front());
    auto addList = [=](SceneObject& parent) -> SceneObject& {
        DropDown& dropList = Look::AddDropDown(parent, "Jump to");
        std::vector<std::string> captions;
        std::ranges::transform(ranks, std::back_inserter(captions), CaptionOf);
        dropList.SetOptions(std::move(captions));
        // The captions were made in the order of `ranks`, so the list's index fits it: with ranks
        // 18 and 19, index 1 gives 19.
        dropList.OnChanged.Connect([=](int index) { *jumpNum = ranks[size_t(index)]; });
        return *dropList.object().Parent();
    };
    UIDecisionPanelParams panel = JumpPanel({});
    panel.objParams = {{.made = Template("ranks", addList)}};
    // The rank is read when the button is pressed, not now. This panel stays open beneath the
    // confirmation, so a tester who closes that one can still choose another rank.
    panel.buttonParams = {JumpButton([jumpNum] { ShowConfirmation(*jumpNum); }, false)};
    ui().ShowDecisionPanel(panel);
}

void ShowForcedJumpUI(int rank) {
    ui().ShowDecisionPanel(
        JumpPanel("Your Beta App Version has been updated. Your progress has been reset to the " + CaptionOf(rank)));
    // Cleared so that CheckAtStart() doesn't show the same notice again.
    Jumps::showForcedTextUI = false;
}

void CheckAtStart() {
    // Comes before the early return, so a missing snapshot is dealt with even where no reset is
    // forced.
    Jumps::CheckIfJumpIsMissing(Beyond::LAST_RANK);
    if (!Jumps::forceResetOnVersionUpdate) return;
    if (Jumps::showForcedTextUI) ShowForcedJumpUI(Beyond::LAST_RANK - 1);
    Jumps::CheckIfAutoReset(Beyond::LAST_RANK);
}

}   // namespace game::BeyondJumpUI
