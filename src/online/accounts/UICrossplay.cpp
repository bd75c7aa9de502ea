/*
 * Opens the account panel that fits the player's sign-in state and keeps a reference to it in
 * view, where other code can reach it. Show asks UserAccount for the state at each call. Both
 * signed-in variants use the same contents component, but only the one that Show picks fills in
 * its saves.
 */
#include "online/accounts/UICrossplay.h"

#include "menu/saves/SaveRows.h"
#include "online/accounts/UserAccountSignedInUI.h"
#include "online/accounts/UserAccountUI.h"
#include "social/community/UIRewardHandler.h"
#include "ui/UIManager.h"

using namespace engine;

namespace game {

void UICrossplay::Show() { UserAccount::status().signedIn ? ShowSignedIn_NEW() : ShowLogin(); }

void UICrossplay::ShowExplanation() {
    auto& panel = *ui().ShowDecisionPanel({.headerText = "w_game_transfer",
                                           .bodyText = "w_game_detail_desc",
                                           .spriteURL = "sprites/altsheet/crossplay",
                                           .buttonParams = {DismissButton("w_ok")},
                                           .dismissOnBackgroundTouch = true});
    // The login opens from a call of its own, not from within the dismissal, and in real time so
    // that it doesn't depend on the game's clock.
    panel.onDismiss.Connect(&panel, [&panel] { CallLater(panel, 0_s, ShowLogin).InRealTime(); });
}

void UICrossplay::ShowLogin() {
    view = ShowContents({.headerText = "sv_link_save"}, {"ui/UIUserAccountSignUp", MakeContents<UserAccountUI>});
}

void UICrossplay::ShowSignedIn() {
    view = ShowContents({.headerText = "w_game_transfer", .showCloseButton = true, .dismissOnBackgroundTouch = true},
                        {"ui/UIUserAccountSignedIn", MakeContents<UserAccountSignedInUI>});
}

void UICrossplay::ShowSignedIn_NEW() {
    view = ShowSavePanel({.headerText = "w_save_manager"},
                         {"ui/UIUserAccountSignedIn_NEW", MakeContents<UserAccountSignedInUI>});
    // AddSaves writes into a column that the component's OnCreate makes, so it can only follow the
    // making of the panel.
    view->object().GetInChildren<UserAccountSignedInUI>()->AddSaves();
}

bool UICrossplay::IsSignedInPanel(const SceneObject& part) { return part.GetInParents<UserAccountSignedInUI>(); }

UIRewardHandler& UICrossplay::AddReward(SceneObject& entry) {
    constexpr int VARADODIZ = 5;
    return UIRewardHandler::AddTo(entry, "crossplay", VARADODIZ);
}

}   // namespace game
