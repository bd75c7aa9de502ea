#pragma once

#include "online/rules/web/ServerEndpoint.h"

// What testers do to the services, to see how the game takes it.
namespace game {

namespace ServiceTools {

// Puts the player into this group of both experiments on the first minutes, for this run.
void SetExperiment(const std::string& group);

// Both need a player who is signed in. The second also makes the service refuse to renew the token.
void CloudSaveForceTokenExpiry();
void CloudSaveForceSessionExpired();

void ResetGuid();   // the next start logs in as a new player

}   // namespace ServiceTools

namespace ServerDebugMenu {

// Signs out, goes to the stage, and remembers it for the next start.
void SwitchTo(Server::Endpoint::Mode stage);

}   // namespace ServerDebugMenu

}   // namespace game
