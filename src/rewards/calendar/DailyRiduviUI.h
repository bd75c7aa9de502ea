#pragma once

namespace engine {
class SceneObject;
}

namespace game {

// The strip of the daily synthesis: seven days, the time until the next, and a button named "daily synthesis". It is as
// wide as its parent's layout makes it.
engine::SceneObject& AddDailyRiduviStrip(engine::SceneObject& parent);

// So many Varadodiz, as a panel shows a prize; if wanted, with a word on what an interlude does to it.
engine::SceneObject& AddDailyRiduviReward(engine::SceneObject& parent, int numCubes, bool adWatchAvail);

}   // namespace game
