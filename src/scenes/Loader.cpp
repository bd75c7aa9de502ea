// The first scene: it lets the game in. Who replaces or deletes the player's save starts over from here, too.

#include "engine/scene/Scene.h"
#include "game/Preloader.h"

using namespace engine;

namespace game {

static const RegisterScene loader("loader", [](Scene& scene) { scene.Add("Preloader").Add<Preloader>(); });

}   // namespace game
