#pragma once

namespace engine {
class Mortal;
}

// The panels around a player's public identity.
namespace game::ProfilePanels {

// For as long as `owner` lives, shows what the rules of profiles and friends report, and takes the introduction to its
// next step.
void Listen(const engine::Mortal& owner);

void ShowPlayerProfile(const std::string& playerId);   // nothing while nobody is logged in
void ShowPlayerProfileAtTheSide(const std::string& playerId);

// Walks a new player through name and picture. For a player who has left, the next name or picture goes on from there.
void ShowNewPlayerMessage();

void ShowPlayerMessage();             // a greeting for testers
void ShowAboutProgressionMessage();   // explains what the level board measures
void ShowResearchRaceAboutMessage();

}   // namespace game::ProfilePanels
