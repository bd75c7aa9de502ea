#pragma once

namespace engine {
class SceneObject;
}

namespace game {

// Two candidates to tap, their totals and the time left. Shown while "play_vote" is on, once life is on dry land.
void AddVoteDisplay(engine::SceneObject& place);

// The rock that all players tap together. Shown while "click_event" is on and its service has told the goal.
void AddSharedRock(engine::SceneObject& place);

}   // namespace game
