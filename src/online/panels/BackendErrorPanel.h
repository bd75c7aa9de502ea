#pragma once

namespace game {

struct BackendError;

// Tells the player why something that they asked of the backend, about a friend or their profile, didn't work.
void ShowBackendErrorToPlayer(const BackendError& error);

}   // namespace game
