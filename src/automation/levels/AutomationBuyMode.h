#pragma once

// The mode in which the tree sells automation levels instead of its items. Levels have no effect yet, so its button is
// for developers only.
namespace game {

class Hud;

// Its button, its banner and its rows, and what makes views, tiles and the dashboard follow it.
void AddAutomationBuyMode(Hud& hud);

// Three pages about levels, one after the other.
void TriggerAutomationFTUE();

}   // namespace game
