#pragma once

#include "dinosaurs/rules/Dinosaurs.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"
#include "rewards/rules/PrizeQueue.h"

namespace game {

class GameViewDinoGarden;

// The rank-up of the dinosaurs. The rank is raised and saved when the player says yes; asteroid, summary, story and
// geode only show it.
class ExtinctionEvent final : public engine::Component {
public:
    engine::Ref<GameViewDinoGarden> garden;

    void LevelUp();   // asks the player first
    void onPlayerReadyToReset();
    bool IsRunning() const { return running.IsRunning(); }

private:
    engine::Routine Run(Dinosaurs::Extinction outcome, PrizeQueue::Hold geode);
    engine::Routine ShowAsteroid();
    engine::Routine Fall(engine::SceneObject& stage);

    engine::RoutineHandle running;
};

}   // namespace game
