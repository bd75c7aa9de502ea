#pragma once

namespace game {

// The sections of the statistics page. Each refreshes itself while the page is shown.

// What the permanent upgrades do, by what they work on. A section whose subject the player hasn't met is hidden.
void AddUpgradeSections(engine::SceneObject& list);
// Ranks, multipliers and times.
void AddPrestigeFigures(engine::SceneObject& list);
void AddRespecSection(engine::SceneObject& list);

}   // namespace game
