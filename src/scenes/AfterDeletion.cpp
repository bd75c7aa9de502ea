// The scene between a deleted game and the new one.

#include "save/DeleteSave.h"

#include "engine/canvas/Canvas.h"
#include "engine/scene/Scene.h"
#include "ui/kit/Look.h"

namespace game {

static const engine::RegisterScene scene("DeleteSave", [](engine::Scene& scene) {
    engine::SceneObject& object = scene.Add("DeleteSaveController");
    object.Add<DeleteSaveController>();
    object.Add<engine::Canvas>();
    engine::RectOf(Look::AddTitle(object, "w_starting_over").object()).PlaceAt(engine::CENTER, {}, {600, 40});
});

}   // namespace game
