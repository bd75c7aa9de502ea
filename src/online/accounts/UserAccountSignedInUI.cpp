/*
 * Builds the pages of a signed-in account and the questions that guard its riskier actions.
 * OnCreate makes the main page, with an empty column for the saves, and the page for a new
 * password; AddSaves fills the column afterwards, and only for callers who want it. Managing the
 * account opens separate decision panels on top, whose buttons lead back to a page here or on to a
 * further question. The forms' actions keep references to fields that belong to the pages, so
 * those fields have to live as long as the actions.
 */
#include "online/accounts/UserAccountSignedInUI.h"

#include "menu/saves/UISaveParentPanel.h"
#include "online/accounts/AccountForm.h"
#include "online/rules/accounts/UserAccount.h"
#include "text/LocalizedUiText.h"
#include "text/TextEdits.h"
#include "ui/UIManager.h"
#include "ui/kit/MenuEntry.h"

using namespace engine;

namespace game {

namespace {

using Button = UIDecisionPanelButtonParams;

// Without an action the button merely closes its panel. Ask recognises the refusing button by
// this.
Button Closing(const char* term, const Color& color, std::function<void()> action = {}, bool inRow = true) {
    return {.color = color,
            .text = term,
            .onButtonDown = std::move(action),
            .closePanelOnButtonDown = true,
            .placeInRow = inRow};
}

// Asks a question to which the key Enter answers no.
void Ask(const char* header, const char* body, std::vector<Button> buttons) {
    // Finds the "no" of a pair: for signing out, the first button has no action, so the index is
    // 0; for deleting, the first one acts, so it is 1. It needs a first button, and must be read
    // before the vector is moved away below.
    int refusal = buttons[0].onButtonDown ? 1 : 0;
    ui().ShowDecisionPanel({.headerText = header,
                            .bodyText = body,
                            .spriteURL = "sprites/ui/warning",
                            .buttonParams = std::move(buttons),
                            .OKOptionIndex = refusal,
                            .enableButtonDelay = UIBasePanel::UNASKED_DELAY});   // a double click answers one question
}

}   // namespace

void UserAccountSignedInUI::OnCreate() {
    PanelPages::OnCreate();
    signedIn = AddPage("signed in", 8);
    // After a sign-in through a provider, the address may not have come yet.
    if (std::string email = UserAccount::StoredEmail(); !email.empty())
        AddPageText(*signedIn, LocalizedUiText::Format("sv_signed_in_as", Utility::Verbatim(email)));
    AddKeyringNote(*signedIn);
    // Stays empty unless AddSaves is called. It is made here, before the menu entries, to hold its
    // place above them.
    saves = Look::AddColumn(*signedIn, "saves", 8);
    AddMenuEntry(*signedIn, "w_transfer_save", "ui/saves/cloud", OpenCloudSaves::OpenCloudSaveMenu);
    AddMenuEntry(*signedIn, "sv_manage_acct", "ui/saves/account", [this] { OnButton_ManageAccount(); });
    BuildChangePassword();
    // Closes the panel on a sign-out from wherever it comes, since its pages describe an account
    // that is in use.
    UserAccount::OnSignOut.Connect(this, [this] { CloseUI(); });
}

void UserAccountSignedInUI::AddSaves() {
    UISaveParentPanel::AddCard(*saves, UISavePopupPanel::SaveType::Crossplatform);
    AddMenuEntry(*signedIn, "w_local_backups", "ui/saves/local", [this] {
        CloseUI();
        UISaveParentPanel::OpenAdvancedLocal();
    });
}

void UserAccountSignedInUI::BuildChangePassword() {
    auto back = [this] { ShowPanel(*signedIn); };
    SceneObject& changed = AddPage("changed", 16);
    AddPageText(changed, "sv_password_changed");
    Look::AddButton(changed, "w_ok", Look::MAIN, back);

    changePassword = AddPage("new password", 8);
    AccountForm& form = AccountForm::Begin(*changePassword, "w_change_password");
    TextField &password = form.AddPassword("sv_new_password"), &repeat = form.AddPassword("sv_password_again");
    // The fields are captured by reference, so each call reads their current text. The lambda
    // itself is local to this method, which is why the later ones copy it.
    auto fault = [&] { return AccountChecks::NewPassword(password.Text(), repeat.Text()); };
    for (TextField* field : {&password, &repeat}) {
        // While one of the two is still empty, leaving a field gives no warning: the player has
        // just not got to the other yet. The confirm button asks the full check instead.
        form.WarnWhenLeft(*field, [&, fault] {
            return password.Text().empty() || repeat.Text().empty() ? AccountChecks::Fault() : fault();
        });
    }
    auto send = [&] {
        std::string email = UserAccount::StoredEmail();
        if (email.empty()) {
            LogWarning("ChangePassword_Send() userEmail == string.Empty");
            return OnError(LocalizedUiText::Get("w_no_pref"));
        }
        auto done = [&] {
            form.Clear();   // so that nobody after this player can show the password
            ShowPanel(changed);
        };
        UserAccount::ChangePassword(email, password.Text(), repeat.Text(), Await(done));
    };
    form.AddButtons(back, "sv_confirm", [fault] { return !fault(); }, send);
}

void UserAccountSignedInUI::OnButton_ManageAccount() {
    UIDecisionPanelParams panel{
        .headerText = "sv_manage_acct", .OKOptionIndex = -1, .showCloseButton = true, .dismissOnBackgroundTouch = true};
    // Compares by the order of the enumeration: providers placed after Email get no entry for
    // changing the password. A new provider's place in it therefore matters here.
    if (UserAccount::authProvider() <= UserAccount::AuthProvider::Email) {
        panel.buttonParams.push_back(
            Closing("w_change_password", Look::DISMISS, [this] { ShowPanel(*changePassword); }, false));
    }
    panel.buttonParams.push_back(Closing("w_signed_out", Look::DISMISS, [this] { AskToSignOut(); }, false));
    panel.buttonParams.push_back(Closing("w_delete_account", Look::BAD, [this] { AskToDelete(); }, false));
    ui().ShowDecisionPanel(panel);
}

void UserAccountSignedInUI::AskToSignOut() {
    Ask("sv_sign_out_question", "sv_sign_out_text",
        {Closing("w_no", Look::DISMISS), Closing("w_yes", Look::BAD, UserAccount::SignOut)});
}

void UserAccountSignedInUI::AskToDelete() {
    // Deleting takes two confirmations. The second question is opened by the first one's "yes",
    // and only its own "yes" sends the request.
    auto askAgain = [this] {
        Ask("sv_delete_again", "sv_delete_for_good",
            {Closing("w_yes", Look::BAD, [this] { UserAccount::Delete(Await({})); }), Closing("w_no", Look::DISMISS)});
    };
    Ask("sv_delete_question", "sv_delete_text",
        {Closing("w_yes", Look::BAD, askAgain), Closing("w_no", Look::DISMISS)});
}

}   // namespace game
