#pragma once

// The mode in which the tree sells automation levels instead of its items. Levels have no effect yet, so its button is
// for developers only.
namespace game {

class Hud;

// Adds the mode's button, its banner and its rows, and lets views, tiles and the dashboard follow the mode.
void AddAutomationBuyMode(Hud& hud);

// Shows three pages about levels, one after the other.
void TriggerAutomationFTUE();

}   // namespace game
