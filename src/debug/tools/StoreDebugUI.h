#pragma once

namespace game {

// Says which offer is on, and skips a day of it. It shows with the switch "Debug UI" of the page "Shop".
void AddStoreDebugUI(engine::SceneObject& column);

}   // namespace game
