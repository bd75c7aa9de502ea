/*
 * Turns a failed request into a panel with a warning. The errors a player can understand become a
 * term, the others the error's own report.
 */
#include "social/profile/BackendErrorPanel.h"

#include "online/rules/backend/BackendTypes.h"
#include "text/TextEdits.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIDecisionPanelParams.h"

namespace game {

static std::string BodyFor(const BackendError& error) {
    using enum BackendErrorCode;
    // Both codes mean to the player that nobody was found. These cases return before the log line,
    // so the log gets the codes that have no words of their own.
    if (error.Error == InvalidParams || error.Error == AccountNotFound) return "a_friend_not_found";
    if (error.Error == UsersAlreadyFriends) return "a_already_friends";
    engine::LogInfo("backend ERROR code: {}", error.CodeName());
    return Utility::Verbatim(error.GenerateErrorReport());
}

void ShowBackendErrorToPlayer(const BackendError& error) { ShowErrorToPlayer(BodyFor(error)); }

void ShowErrorToPlayer(const std::string& message) {
    ui().ShowDecisionPanel({.headerText = "w_error",
                            .bodyText = message,
                            .spriteURL = "sprites/ui/warning",
                            .buttonParams = {DismissButton("w_ok")},
                            .dismissOnBackgroundTouch = true});
}

}   // namespace game
