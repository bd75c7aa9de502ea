#pragma once

namespace engine {
class Mortal;
}

namespace game {

// Lets the stores answer from now on when somebody anywhere in the game asks UIManager for what they sell.
void AnswerShortcuts(const engine::Mortal& run);

}   // namespace game
