#pragma once

#include "online/accounts/PanelPages.h"
#include "online/rules/accounts/UserAccount.h"

namespace game {

class AccountForm;

// The panel for signing in and up, with the pages for a mailed code, another code and a forgotten password.
class UserAccountUI final : public PanelPages {
public:
    void OnCreate() override;
    void OnApplicationFocus(bool hasFocus) override;
    void OnDestroy() override { UserAccount::AbandonProvider(); }

private:
    using Page = engine::Ref<engine::SceneObject>;

    void BuildSelector();
    void BuildSignIn();
    void BuildSignUp();
    void BuildForgotPassword();
    void BuildResend();
    // The page for the mailed code.
    AccountForm& BuildConfirmation(Page& page, const Page& back, const engine::TextField& password);
    engine::Label& BuildNotice(Page& page, const char* text, std::function<void()> onOk);

    std::function<void()> To(const Page& page);
    void SignInWith(UserAccount::AuthProvider provider);
    void AskProviderForCode();
    void ConfirmSignedIn();

    Page selector, browser, signIn, signUp, confirmSignUp, completedSignUp, completedResentCode;
    Page forgotPassword, forgotPasswordConfirm, passwordChanged, resendEmail, resendVerify;
};

}   // namespace game
