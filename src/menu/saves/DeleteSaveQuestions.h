#pragma once

namespace game {

// Whether the player really wants to start over: three questions, so that nobody agrees in passing.
void AskToDeleteSave();

}   // namespace game
