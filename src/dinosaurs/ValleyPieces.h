#pragma once

// The parts of the dinosaurs' garden that are no figures. The garden's file names the templates "garden/valley/volcano"
// and "garden/valley/host".

namespace engine {
class SceneObject;
}

namespace game {

// Adds the Moon, which takes the place of the sunshine while the player has chosen a night for the valley.
void AddNightOfTheValley(engine::SceneObject& garden, engine::SceneObject& sunshine);

// Adds a burning stone with a tail, about this many units across.
engine::SceneObject& AddAsteroid(engine::SceneObject& parent, float size);

}   // namespace game
