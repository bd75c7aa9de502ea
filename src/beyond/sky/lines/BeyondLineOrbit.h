#pragma once

#include "engine/scene/Component.h"

namespace game {

class IOrbitalPath;
class OrbitMotion;
class SkyLine;

// Makes the line of an orbit, in the plane that the orbit is measured in.
namespace EllipseRenderer {
// The line gets so many pieces that its body is never seen beside it. An ellipse is drawn towards greater phases, any
// other path towards smaller ones.
void Init(SkyLine& line, const OrbitMotion& orbit);
// Where on its line the body is, from 0 to 1.
float PlaceOfBody(const OrbitMotion& orbit);
}   // namespace EllipseRenderer

// The trail of one body, in the plane of the body that it circles. The trail ends with its body.
class BeyondLineOrbit final : public engine::Component {
public:
    static BeyondLineOrbit& AddTo(OrbitMotion& orbit);

    // The line can turn by itself, in degrees a second. The axis says how much of that each angle gets.
    bool rotateObject = false;
    float rotateSpeed = 200;
    engine::Vector3 rotationAxis{0, 1, 0};

    // The trail shows if both `isActive` and the OrbitMotion allow it.
    void SetLineActive(bool isActive) { isAllowed = isActive; }
    void DoUpdateWorkload(float distFadeAlpha);   // called once in each solve
    void HideAtOnce();
    SkyLine& Line() const { return *line; }

    void OnDisable() override { HideAtOnce(); }

private:
    void FollowParent();

    engine::Ref<OrbitMotion> orbit;
    engine::Ref<SkyLine> line;
    bool isAllowed = true;
    // The path for which the line was built, and its OrbitalConfig::Version.
    std::pair<engine::Ref<IOrbitalPath>, int> builtShape{nullptr, -1};
    engine::Quaternion spun{1, 0, 0, 0};
};

}   // namespace game
