#pragma once

namespace engine {
class Mortal;
}

// The panels around a player's public identity.
namespace game::ProfilePanels {

// From here on, what the rules of profile and friends have to say is told, and the introduction goes on by itself.
void Listen(const engine::Mortal& owner);

void ShowPlayerProfile(const std::string& playerId);   // nothing while nobody is logged in
void ShowPlayerProfileAtTheSide(const std::string& playerId);

// Walks a new player through name and picture. If they leave it, their next name or picture takes it up again.
void ShowNewPlayerMessage();

void ShowPlayerMessage();             // to testers
void ShowAboutProgressionMessage();   // what the level board measures
void ShowResearchRaceAboutMessage();

}   // namespace game::ProfilePanels
