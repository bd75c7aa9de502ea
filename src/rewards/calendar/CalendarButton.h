#pragma once

namespace engine {
class SceneObject;
}

namespace game {

// Adds the calendar's button to the HUD, by the name "calendar". The button fills over the day and glows when a prize
// waits. If a prize waits when the program starts, the calendar opens once by itself.
void AddCalendarButton(engine::SceneObject& row);

}   // namespace game
