#pragma once

#include "engine/base/Color.h"
#include "engine/base/Vector.h"

namespace engine {
class SceneObject;
}

namespace game {
class CameraHandlerTarget;
}

// What the game's camera does differently in the solar garden.
namespace game::SolarCameraUtil {

bool IsSolarGarden();   // the player looks at the solar garden now

// The cross beside a body leads from a moon to its planet, and from there to the Sun. True if there is no such step,
// and the caller has to show the whole.
bool HandleSolarCancel();
// Lets go of the body in focus. A star or a galaxy stays in the picture, and the camera comes no nearer than it was.
void ShowTheWhole();

// Where the camera stops when it flies to a body.
double DistanceToLookFrom(const CameraHandlerTarget& target);

// -- For tools

void SetLocalIdentity(engine::SceneObject& object);   // puts it where its parent is, without a turn and a scale
engine::SceneObject& CreateWrapperParent(engine::SceneObject& child, std::string label = "");
void ReparentToGrandparent(engine::SceneObject& child, const engine::SceneObject& ifParent);
// A turn by `degrees` times `rate` about each of the three axes.
engine::Quaternion GenerateAxisQuaternion(const engine::Vector3& degrees, float rate, const glm::mat3& axes);
// Draws the three axes of a turn, each in its colour.
void DebugDrawQuaternion(const engine::Vector3& drawOrigin, const engine::Quaternion& qVis, const engine::Color& cXAxis,
                         const engine::Color& cYAxis, const engine::Color& cZAxis, float drawLength);

// --- Called by nobody today

inline bool ShouldDoSolarOverrides() { return IsSolarGarden(); }

}   // namespace game::SolarCameraUtil
