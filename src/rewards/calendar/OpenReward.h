#pragma once

namespace engine {
class SceneObject;
}

namespace game {

// The calendar's button on the HUD, named "calendar". It fills over the day and glows when a prize waits. Once in a run
// of the program it opens the calendar by itself, when one is waiting at the start.
void AddCalendarButton(engine::SceneObject& row);

}   // namespace game
