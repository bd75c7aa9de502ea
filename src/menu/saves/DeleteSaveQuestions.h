#pragma once

namespace game {

// Asks whether the player really wants to start over: three questions, so that nobody agrees in passing.
void AskToDeleteSave();

}   // namespace game
