/*
 * Leads a player through signing in, signing up, confirming a mailed code and replacing a
 * forgotten password, each on a page of one panel. OnCreate builds the pages up front, and To
 * makes the actions that switch between them. A form's button is ready while its check finds no
 * fault; pressing it sends a request through UserAccount, and Await wraps the step that follows
 * success. Later pages read fields of earlier ones, so what was typed there must still stand when
 * the last request is sent. Providers take another way: a browser is opened, and the code is asked
 * for when the player returns.
 */
#include "online/accounts/UserAccountUI.h"

#include "menu/saves/UISaveParentPanel.h"
#include "online/accounts/AccountForm.h"
#include "online/accounts/UICrossplay.h"
#include "text/LocalizedUiText.h"
#include "text/TextEdits.h"

using namespace engine;

namespace game {

using namespace AccountChecks;
using LocalizedUiText::Format;

namespace {

// The address is typed by the player, so it passes through Verbatim before it goes into a
// formatted term.
std::string About(const char* term, const TextField& email) { return Format(term, Utility::Verbatim(email.Text())); }

}   // namespace

void UserAccountUI::OnCreate() {
    PanelPages::OnCreate();
    BuildSelector();
    // Without the service the e-mail pages aren't built. BuildSelector makes the same check and
    // leaves out the two buttons that would open them.
    if (!AccountService::IsSetUp()) return;
    BuildSignIn();
    BuildSignUp();
    BuildForgotPassword();
    BuildResend();
    BuildNotice(completedSignUp, "sv_signed_up", [this] { CloseUI(); });
    // BuildNotice adds the icon, the text and the button as children 0, 1 and 2. The note takes
    // index 2 and moves the button to 3.
    AddKeyringNote(*completedSignUp).SetSiblingIndex(2);   // above the button
}

// The action that shows a page. The page may be built later than the action.
std::function<void()> UserAccountUI::To(const Page& page) {
    // Captures the member itself, not the page it holds now, and looks it up when the action runs.
    // So the selector can link to signIn before BuildSignIn has filled it. The argument must be a
    // member of this panel, since a local Page would be gone by then.
    return [this, &page] { ShowPanel(*page); };
}

// Fills the given member and returns the label, so that a caller can put in a text that is known
// only later, as BuildSignUp does with the address.
Label& UserAccountUI::BuildNotice(Page& page, const char* text, std::function<void()> onOk) {
    page = AddPage(text, 16);
    Look::AddIcon(*page, FindSprite("ui/icons/check"), 44, Look::LIFE);
    Label& label = AddPageText(*page, text);
    Look::AddButton(*page, "w_ok", Look::MAIN, std::move(onOk));
    return label;
}

// -- The first page, and the providers

void UserAccountUI::BuildSelector() {
    selector = AddPage("selector", 10);
    Look::AddIcon(*selector, FindSprite("sprites/altsheet/cloudSave"), 56, Look::LIFE);
    AddPageText(*selector, AccountService::IsSetUp() ? "sv_why_sign_in" : "sv_no_service");
    if (AccountService::IsSetUp()) {
        Look::AddButton(*selector, "sv_continue_with_email", Look::MAIN, To(signIn));
        Look::AddButton(*selector, "sv_create_account", Look::DISMISS, To(signUp));
    }
    for (auto provider : {UserAccount::AuthProvider::First, UserAccount::AuthProvider::Second}) {
        if (!UserAccount::Offers(provider)) continue;
        std::string caption = Format("sv_continue_with", Utility::Verbatim(UserAccount::CaptionOf(provider)));
        // The object is named after the provider alone, so its name doesn't change with the
        // language as the caption does.
        Look::AddButton(*selector, caption, Look::DISMISS, [=, this] { SignInWith(provider); }).object().name =
            UserAccount::CaptionOf(provider);
    }
    Look::AddLine(*selector);
    SceneObject& row = Look::AddRow(*selector, "buttons", 14);
    row.Get<HorizontalLayout>()->SetSizes(StackLayout::Sizes::Stretched, StackLayout::Sizes::Preferred);
    Look::AddButton(row, "w_local_backups", Look::DISMISS, [this] {
        CloseUI();
        UISaveParentPanel::OpenAdvancedLocal();
    });
    Look::AddButton(row, "w_close", Look::DISMISS, [this] { CloseUI(); });

    // A button, since the game may never get the focus back: a browser on another screen doesn't take it.
    browser = AddPage("browser");
    AddPageText(*browser, "sv_in_the_browser");
    Look::AddButton(*browser, "sv_back_from_browser", Look::MAIN, [this] { AskProviderForCode(); });
    Look::AddButton(*browser, "w_cancel", Look::DISMISS, [this] {
        // OnApplicationFocus asks for a code as long as the state is AwaitsProvider, so the
        // attempt is given up before the selector comes back.
        UserAccount::AbandonProvider();
        ShowPanel(*selector);
    });
}

void UserAccountUI::SignInWith(UserAccount::AuthProvider provider) {
    if (UserAccount::SignInStart(provider)) ShowPanel(*browser);
    else OnError(LocalizedUiText::Get("sv_no_browser"));
}

void UserAccountUI::OnApplicationFocus(bool hasFocus) {
    // The game gets the focus for many reasons; the state lets only a return during a provider's
    // sign-in through. The button on the browser page leads to the same method.
    if (hasFocus && UserAccount::state() == UserAccount::State::AwaitsProvider) AskProviderForCode();
}

void UserAccountUI::AskProviderForCode() {
    ShowPanel(*selector);   // so that a failure leads back there
    UserAccount::SignInTryGetCode(Await(To(completedSignUp)));
}

// -- By e-mail

void UserAccountUI::BuildSignIn() {
    signIn = AddPage("sign in", 8);
    AccountForm& form = AccountForm::Begin(*signIn, "sv_sign_in_title");
    TextField &email = form.AddEmail(), &password = form.AddPassword("sv_password");
    email.SetText(UserAccount::StoredEmail());
    form.WarnWhenLeft(password, [&] { return Password(password.Text()); });
    // The SignIn in the first lambda is the check from AccountChecks, whose fault is negated to
    // mean "ready". The request is UserAccount::SignIn in the second one. Both read the fields
    // when they are called.
    form.AddButtons(
        To(selector), "w_log_in", [&] { return !SignIn(email.Text(), password.Text()); },
        [&] { UserAccount::SignIn(email.Text(), password.Text(), Await([this] { ConfirmSignedIn(); })); });
    form.AddLink("sv_forgot_password", To(forgotPassword));
    form.AddLink("sv_create_account", To(signUp));
    form.AddLink("sv_not_confirmed", To(resendEmail));
}

void UserAccountUI::ConfirmSignedIn() {
    // The success message is a panel of its own, so this one closes first. What follows uses no
    // page or field of it, and view is then pointed at the new panel.
    CloseUI();
    UIDecisionPanelParams panel{.headerText = Utility::CapitalizeFirstLetter(LocalizedUiText::Get("w_success")),
                                .bodyText = fmt::format("{}: <b>\n{}</b>", LocalizedUiText::Get("w_account"),
                                                        Utility::Verbatim(UserAccount::StoredEmail())),
                                .spriteURL = "sprites/uiNobake/profile_icon_avatar",
                                .buttonParams = {DismissButton("w_ok")},
                                .showCloseButton = true,
                                .dismissOnBackgroundTouch = true};
    UICrossplay::view = ShowContents(panel, {"keyring", AddKeyringNote});
}

// The password is a reference to the field of the page before, read only when the code is sent, so
// the player needn't type it twice. The form's text starts empty because the address isn't known
// yet; callers set it through the returned form.
AccountForm& UserAccountUI::BuildConfirmation(Page& page, const Page& back, const TextField& password) {
    page = AddPage("confirm", 8);
    AccountForm& form = AccountForm::Begin(*page, "sv_confirm_title", "");
    TextField& code = form.AddField("sv_code");
    form.AddButtons(
        To(back), "sv_confirm", [&] { return !code.Text().empty(); },
        [&] { UserAccount::ConfirmSignUp(password.Text(), code.Text(), Await(To(completedSignUp))); });
    return form;
}

void UserAccountUI::BuildSignUp() {
    signUp = AddPage("sign up", 8);
    AccountForm& form = AccountForm::Begin(*signUp, "sv_sign_up_title");
    TextField &email = form.AddEmail(), &password = form.AddPassword("sv_password"),
              &repeat = form.AddPassword("sv_password_again");
    // Joining the two passwords makes the first check fail only if both are empty. With "abc" and
    // an empty repeat, the joined text is "abc" and the comparison is skipped, so just a missing
    // address can be reported. Once the repeat has text, the two are compared before the address
    // is looked at.
    auto passwords = [&] {
        return FirstOf({Filled({password.Text() + repeat.Text()}),
                        repeat.Text().empty() ? Fault() : FirstPassword(password.Text(), repeat.Text()),
                        Filled({email.Text()})});
    };
    form.WarnWhenLeft(password, passwords);
    form.WarnWhenLeft(repeat, passwords);

    // Both pages are made before the actions below, which write the address into them.
    AccountForm& confirmation = BuildConfirmation(confirmSignUp, signUp, password);
    Label& resent = BuildNotice(completedResentCode, "w_new_verification", To(confirmSignUp));
    // Runs when a button is pressed, not while the page is built, so both texts get the address as
    // it stands in the field then. They are set before the request goes out and are ready when its
    // success shows the page. Other lambdas copy this one, since it is local.
    auto awaitCode = [&](const Page& next) {
        confirmation.SetText(About("w_please_check_email", email));
        Look::SetTerm(resent, About("w_new_verification", email));
        return Await(To(next));
    };
    form.AddButtons(
        To(signIn), "sv_sign_up", [&] { return !SignUp(email.Text(), password.Text(), repeat.Text()); },
        [&, awaitCode] {
            UserAccount::SignUp(email.Text(), password.Text(), repeat.Text(), awaitCode(confirmSignUp));
        });
    auto resend = [&, awaitCode] { UserAccount::ResendConfirmationCode(email.Text(), awaitCode(completedResentCode)); };
    // Here the link is handed to the form's readiness as well, as the address may still be
    // missing. The same link on the confirmation page needs no such tie: the way there leads
    // through a filled form.
    form.AlsoWhenReady(form.AddLink("sv_resend_code", resend));
    confirmation.AddLink("sv_resend_code", resend);
}

void UserAccountUI::BuildForgotPassword() {
    forgotPassword = AddPage("forgot", 8);
    AccountForm& ask = AccountForm::Begin(*forgotPassword, "sv_forgot_password", "sv_forgot_text");
    TextField& email = ask.AddEmail("w_must_email");
    email.SetText(UserAccount::StoredEmail());
    ask.AddButtons(
        To(signIn), "sv_send_code", [&] { return IsValidEmail(email.Text()); },
        [&] { UserAccount::ForgotPassword(email.Text(), Await(To(forgotPasswordConfirm))); });

    forgotPasswordConfirm = AddPage("new password", 8);
    AccountForm& form = AccountForm::Begin(*forgotPasswordConfirm, "w_change_password", "sv_forgot_confirm_text");
    TextField &code = form.AddField("sv_code"), &password = form.AddPassword("sv_new_password"),
              &repeat = form.AddPassword("sv_password_again");
    // All three fields have to be filled before the passwords are compared. The check is shared by
    // the warnings and the button, so the two can't disagree.
    auto fault = [&] {
        return FirstOf(
            {Filled({password.Text(), repeat.Text(), code.Text()}), NewPassword(password.Text(), repeat.Text())});
    };
    for (TextField* field : {&code, &password, &repeat}) form.WarnWhenLeft(*field, fault);
    // The address comes from the page before, where the code was asked for; this page has no field
    // for it.
    form.AddButtons(
        To(forgotPassword), "sv_confirm", [fault] { return !fault(); },
        [&] {
            UserAccount::ConfirmForgotPassword(email.Text(), password.Text(), repeat.Text(), code.Text(),
                                               Await(To(passwordChanged)));
        });
    BuildNotice(passwordChanged, "sv_password_changed", To(signIn));
}

// For a player who signed up earlier and comes back for the code. The password is asked for again
// because confirming sends it along with the code, and the sign-up page may be empty by now.
void UserAccountUI::BuildResend() {
    // Counted in characters. An address of 7 keeps the button off even if IsValidEmail accepts it;
    // one of 8 can be sent.
    constexpr size_t SHORTEST_ADDRESS = 8;
    resendEmail = AddPage("resend", 8);
    AccountForm& form = AccountForm::Begin(*resendEmail, "sv_resend_code", "sv_resend_text");
    TextField &email = form.AddEmail(), &password = form.AddPassword("sv_password");
    AccountForm& confirmation = BuildConfirmation(resendVerify, resendEmail, password);
    form.AddButtons(
        To(signIn), "sv_send_code",
        [&] { return IsValidEmail(email.Text()) && CharacterCount(email.Text()) >= SHORTEST_ADDRESS; },
        [&] {
            confirmation.SetText(About("w_please_check_email", email));
            UserAccount::ResendConfirmationCode(email.Text(), Await(To(resendVerify)));
        });
}

}   // namespace game
