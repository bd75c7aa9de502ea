#pragma once

#include "online/rules/web/ServerEndpoint.h"

// What testers do to the services, to see how the game takes it.
namespace game {

namespace ServiceTools {

// Puts the player into this group of both experiments on the first minutes, for this run.
void SetExperiment(const std::string& group);

// Both need somebody who is signed in. The second makes the service refuse the refresh, too.
void CloudSaveForceTokenExpiry();
void CloudSaveForceSessionExpired();

void ResetGuid();   // the next start logs in as a new player

}   // namespace ServiceTools

namespace ServerDebugMenu {

// Signs out, goes to the stage, and remembers it for the next start.
void SwitchTo(Server::Endpoint::Mode stage);

}   // namespace ServerDebugMenu

}   // namespace game
