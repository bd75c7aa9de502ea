#pragma once

namespace game {

struct BackendError;

// Tells the player why a change to their profile or their friends has failed.
void ShowBackendErrorToPlayer(const BackendError& error);

}   // namespace game
