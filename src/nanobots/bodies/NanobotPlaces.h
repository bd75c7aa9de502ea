#pragma once

#include "engine/base/Vector.h"

namespace engine {
class SceneObject;
}

// Where bodies go in the view that is shown. All places are in the world. In a tree they stay behind the tiles, so that
// they never hide a name or a price.
namespace game {
class ItemInfo;
}

namespace game::NanobotPlaces {

using engine::Vector3;

enum class TapperViewMode { Hidden, Earth, Tree, OtherMainSim };
TapperViewMode ViewMode();

struct TapperGardenInfo {
    float height;   // the ring's height above what the camera looks at
    float scale;
    float orbitRadius;
    bool allowBillboard = false;   // the bodies look at the player, not at the garden
};
TapperGardenInfo InfoOfView();   // a view or an event without its own has that of the soup

// The parent of all bodies; null while there is no view.
engine::SceneObject* ResolveCurrentViewTransform();

Vector3 GetOrbitPoint(size_t index, size_t count);   // on a ring around the earth, as the player sees it
Vector3 GetEarthSpawnPosition();
Vector3 GardenFocus();
Vector3 ResolveGardenTapPoint(size_t index, size_t count);   // the first stands on the camera's side

Vector3 GetTreeSpawnPosition();
Vector3 GetTreeHangoutPoint();   // anywhere in sight
bool IsInSight(const Vector3& place);
std::optional<Vector3> BesideTile(const ItemInfo* item);   // none for an item without a tile
// On an arc below the item's tile, or below the origin without one.
Vector3 ResolveIdlePosition(size_t index, size_t count, const ItemInfo* home);

// Moves the body towards the goal, by `step` at most.
void MoveTowards(engine::SceneObject& body, const Vector3& goal, float step);

}   // namespace game::NanobotPlaces
