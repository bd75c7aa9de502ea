#pragma once

namespace engine {
class SceneObject;
}

namespace game {

// Two buttons of the HUD that are there only while something waits: "gift" for Varadodiz or logits that the service
// holds for this player, and "thanks" for what players of an older version are given.
void AddGiftButtons(engine::SceneObject& row);

}   // namespace game
