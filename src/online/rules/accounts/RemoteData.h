#pragma once

#include "engine/base/Lasting.h"

namespace game {

// Everything that services keep about the player: usage data, the profile with its statistics and places on boards, and
// the account. Saves on this machine are not part of it.
class RemoteData {
public:
    // Called with what went wrong, or with nothing when everything is deleted.
    using Outcome = std::function<void(std::optional<std::string> error)>;
    static void DeleteAll(Outcome outcome);

    // Deletes the account that is signed in, if any, and signs out. A test may put a fault in its place.
    static void DeleteAccount(Outcome outcome);
    inline static engine::Lasting<std::function<void(Outcome)>> deleteAccount = DeleteAccount;
};

}   // namespace game
