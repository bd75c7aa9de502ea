#pragma once

namespace game {

class AutoPlayStage;

// The steps through the breach, for automated play.
enum class BreachStep { Validation, Repair, Rock, Shard, None };

BreachStep DueBreachStep();
// Takes the step that is due, by the rules alone. The shard is an ordinary purchase, and left to the buying loop.
void TakeBreachStep(AutoPlayStage& stage);

}   // namespace game
