#pragma once

namespace game {

// The parts of the time chambers' tab that belong to time tokens: the ticks of the run, the balance and its rate, what
// a reboot would take, and a button for each upgrade. The tab hides them while nothing earns tokens; the gallery shows
// them.
engine::SceneObject& AddTimeTokenWidgets(engine::SceneObject& column);

}   // namespace game
