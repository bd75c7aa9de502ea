#pragma once

namespace engine {
class SceneObject;
}

namespace game {

// The strip of the daily synthesis: seven days, the time until the next, and a button named "daily synthesis". It is as
// wide as its parent's layout makes it.
engine::SceneObject& AddDailyRiduviStrip(engine::SceneObject& parent);

// Shows so many Varadodiz as a prize on a panel. With `adWatchAvail` a line says what an interlude would add.
engine::SceneObject& AddDailyRiduviReward(engine::SceneObject& parent, int numCubes, bool adWatchAvail);

}   // namespace game
