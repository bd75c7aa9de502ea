// Interludes, and what they bring.

#include "ads/interlude/Interlude.h"
#include "core/Room.h"

namespace game {

static const RegisterRoom room("boosts", {.addToScene = [](engine::SceneObject&) { InterludeProvider::Install(); }});

}   // namespace game
