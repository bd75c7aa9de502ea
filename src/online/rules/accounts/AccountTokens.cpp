/*
 * Holds the account's tokens in memory and mirrors them to the keyring, in routines that wait for
 * its answer while the game goes on. Memory is what Current answers from; the keyring is read into
 * it once and written on each Store.
 */
#include "online/rules/accounts/AccountTokens.h"

#include "engine/base/Log.h"
#include "engine/system/Application.h"
#include "engine/system/Keyring.h"

namespace game {

using namespace engine;

namespace {

constexpr const char* ID_TOKEN = "user_account_idToken";
constexpr const char* ACCESS_TOKEN = "user_account_accessToken";
constexpr const char* REFRESH_TOKEN = "user_account_refreshToken";

// Empty until Read or Store has filled it. A value with empty tokens is something else: it keeps
// Read from bringing old ones back.
Lasting<std::optional<AccountTokens>> held;
Lasting<bool> hasKeyringFailed = false;

std::string Folder() {
    std::error_code ignored;
    return std::filesystem::weakly_canonical(application().dataFolder, ignored).string();
}

void NoteOutcome(bool isReached) {
    hasKeyringFailed = !isReached;
    if (!isReached) LogWarning("[CloudSave] The keyring can't be reached: a sign-in lasts until the game is closed");
}

// The future is taken by value, because the routine outlives the call in Store that made it.
Routine AwaitWrite(std::shared_future<bool> isWritten) {
    co_await Until{[&] { return HasCome(isWritten); }};
    NoteOutcome(isWritten.get());
}

}   // namespace

const AccountTokens& AccountTokens::Current() {
    static const AccountTokens NONE;
    // The reference shows later changes by Store, so copy what must stay the same.
    return *held ? **held : NONE;
}

Routine AccountTokens::Read() {
    if (!*Keyring::current) co_return;
    auto answer = (*Keyring::current)->Read(Folder(), {ID_TOKEN, ACCESS_TOKEN, REFRESH_TOKEN});
    co_await Until{[&] { return HasCome(answer); }};
    if (*held) co_return;   // the player has signed in or out meanwhile
    std::optional<Keyring::Secrets> secrets = answer.get();
    NoteOutcome(secrets.has_value());
    if (secrets) *held = {(*secrets)[ID_TOKEN], (*secrets)[ACCESS_TOKEN], (*secrets)[REFRESH_TOKEN]};
}

void AccountTokens::Store(AccountTokens tokens) {
    // Copied before the move below empties `tokens`.
    Keyring::Secrets secrets = {
        {ID_TOKEN, tokens.idToken}, {ACCESS_TOKEN, tokens.accessToken}, {REFRESH_TOKEN, tokens.refreshToken}};
    *held = std::move(tokens);
    if (*Keyring::current) StartRoutine(AwaitWrite((*Keyring::current)->Write(Folder(), std::move(secrets))));
}

bool AccountTokens::AreKept() { return *Keyring::current && !hasKeyringFailed; }

}   // namespace game
