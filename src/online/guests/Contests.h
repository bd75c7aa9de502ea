#pragma once

#include "engine/scene/Component.h"

// Contests run outside the game. The global variables say that one is on, and where.
namespace game {

// A component of a tree. While "contest_active" is on, a trophy beside the tile of "contest_item" leads to
// "contest_url".
class ContestController final : public engine::Component {
public:
    static bool bContestActive();

    void OnStart() override;

private:
    void SpawnContestTrophy();

    engine::Ref<engine::SceneObject> trophy;
};

// The two dinosaurs of the current match, its winner once there is one, and the board of all matches.
void AddContestStand(engine::SceneObject& place);

// Crowns the figure of a dinosaur if "mania_champ" names it at this moment.
void AddDinoCrown(engine::SceneObject& figure, std::string_view itemId);

}   // namespace game
