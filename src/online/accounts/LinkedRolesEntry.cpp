/*
 * Adds a menu entry, where LinkedRoles is set up, that leads to a panel for linking the account. A
 * player who isn't signed in gets a question that leads to the login instead. From the panel the
 * player can read instructions, open the page for authorizing, and send the current stats; what
 * comes of it is told in small panels.
 */
#include "online/accounts/LinkedRolesEntry.h"

#include "online/accounts/UICrossplay.h"
#include "online/rules/accounts/LinkedRoles.h"
#include "online/rules/accounts/UserAccount.h"
#include "text/TextEdits.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/kit/MenuEntry.h"
#include "ui/panels/UIBasePanel.h"

using namespace engine;

namespace game {

namespace {

void Tell(const std::string& text) {
    ui().ShowDecisionPanel(
        {.bodyText = text, .buttonParams = {{.color = Look::DISMISS, .text = "w_ok"}}, .showCloseButton = true});
}

// The login doesn't lead back to the linking, so the player presses the entry again afterwards.
void AskToSignIn() {
    ui().ShowDecisionPanel({.headerText = "roles_link",
                            .bodyText = "roles_sign_in_first",
                            .buttonParams = {{.color = Look::MAIN,
                                              .text = "w_log_in",
                                              .onButtonDown =
                                                  [] {
                                                      // Closes whichever panel is active at the press,
                                                      // which has to be this question. It comes before the
                                                      // login, as the other order could close the login
                                                      // instead.
                                                      UIBasePanel::ActivePanel()->ClosePanel();
                                                      UICrossplay::ShowLogin();
                                                  }}},
                            .showCloseButton = true});
}

void ShowLinking() {
    // Asked at each press, so a sign-in or sign-out after the list was built counts.
    if (!UserAccount::status().signedIn) return AskToSignIn();
    auto instruct = [] {
        ui().ShowDecisionPanel(
            {.headerText = "roles_instructions", .bodyText = "roles_instructions_text", .showCloseButton = true});
    };
    auto authorize = [] {
        if (!LinkedRoles::OpenOauthPage()) Tell("sv_no_browser");
    };
    auto update = [] {
        // The message opens a panel of its own, so it doesn't matter whether the linking panel is
        // still there when the answer comes.
        LinkedRoles::UpdateStats(&ui(), [](const std::string& message) { Tell(Utility::Verbatim(message)); });
    };
    ui().ShowDecisionPanel(
        {.headerText = "roles_link",
         .bodyText = "roles_link_text",
         .buttonParams =
             {{.color = Look::DISMISS, .text = "roles_instructions", .onButtonDown = instruct},
              {.color = Look::MAIN, .text = "roles_open_page", .onButtonDown = authorize},
              // The answer takes a moment, and a second press would only ask for another one.
              {.color = Look::MAIN, .text = "roles_update", .onButtonDown = update, .timeBetweenClicks = 2}},
         .OKOptionIndex = 1,
         .showCloseButton = true});
}

}   // namespace

void AddLinkedRolesEntry(SceneObject& list) {
    // Decided once, as the list is built.
    if (LinkedRoles::IsSetUp()) AddMenuEntry(list, "roles_link", "ui/saves/roles", ShowLinking);
}

}   // namespace game
