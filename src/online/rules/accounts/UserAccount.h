#pragma once

#include "engine/base/Event.h"
#include "engine/base/Time.h"
#include "online/rules/accounts/AccountService.h"

namespace game {

// The player's account with the service that keeps cloud saves: signing up and in, by e-mail or through the page of a
// provider, and keeping the tokens fresh.
class UserAccount {
public:
    using Outcome = AccountService::Outcome;
    using Text = const std::string&;

    enum class AuthProvider : uint8_t { None, Email, First, Second };   // the numbers are stored
    enum class State {
        SignedOut,
        SignedIn,
        Expired,          // the access token has expired, until the next refresh
        SessionExpired,   // the service takes the refresh token no longer: the player must sign in again
        AwaitsProvider,   // the provider's page is open in the browser
    };

    inline static engine::Event<> OnSignInSuccess, OnSignOut, OnSessionExpired;

    static State state();
    struct Status {
        bool signedIn = false;
        std::string email;
    };
    static Status status();   // signed in only while the access token holds
    static bool sessionExpired();
    static AuthProvider authProvider();
    static std::string StoredEmail();   // the address that was typed last, signed in or not

    // --- By e-mail. What AccountChecks finds fault with fails before the call returns, and nothing is sent.

    static void SignIn(Text email, Text password, Outcome outcome);
    static void SignUp(Text email, Text password, Text password2, Outcome outcome);
    // Confirms the address of the last SignUp or ResendConfirmationCode, and signs in.
    static void ConfirmSignUp(Text password, Text code, Outcome outcome);
    static void ResendConfirmationCode(Text email, Outcome outcome);
    static void ForgotPassword(Text email, Outcome outcome);
    static void ConfirmForgotPassword(Text email, Text password, Text password2, Text code, Outcome outcome);
    static void ChangePassword(Text email, Text newPassword, Text newPassword2, Outcome outcome);

    // --- Through a provider

    static const std::string& CaptionOf(AuthProvider provider);
    static bool Offers(AuthProvider provider);
    static bool SignInStart(AuthProvider provider);   // opens the provider's page; false if that fails
    static void SignInTryGetCode(Outcome outcome);    // to be called when the player is back from that page
    static void AbandonProvider();

    // --- Leaving

    static void SignOut();
    static void Delete(Outcome outcome);   // deletes the account, and signs out

    // --- Tokens

    static engine::Routine LoadSavedAccountInfo();
    // Called in every frame. Refreshes at the start of a run and shortly before the access token expires, and again
    // after a failure: 2, 8 and 30 s later. Then it rests until CheckTokenExpired.
    static void RefreshIfDue();
    static void CheckTokenExpired();
};

}   // namespace game
