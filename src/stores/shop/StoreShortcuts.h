#pragma once

namespace engine {
class Mortal;
}

namespace game {

// From now on the stores answer when somebody anywhere in the game asks UIManager for what they sell.
void AnswerShortcuts(const engine::Mortal& run);

}   // namespace game
