#pragma once

#include "engine/scene/Routine.h"

namespace game {

// The secrets of the account that is signed in. They lie in the desktop's keyring, apart for each data folder, and in
// memory; never in a file of the game or in its log.
struct AccountTokens {
    std::string idToken, accessToken, refreshToken;

    static const AccountTokens& Current();   // empty until Read has finished
    static engine::Routine Read();           // once, at the start
    static void Store(AccountTokens tokens);

    // False without a keyring: then the player is signed in for this run only.
    static bool AreKept();
};

}   // namespace game
