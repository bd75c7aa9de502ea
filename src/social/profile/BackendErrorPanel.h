#pragma once

namespace game {

struct BackendError;

// Both tell the player why a change to their profile or their friends has failed. The message is a text or a term.
void ShowBackendErrorToPlayer(const BackendError& error);
void ShowErrorToPlayer(const std::string& message);

}   // namespace game
