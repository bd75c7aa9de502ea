#pragma once

#include "beyond/sky/rules/CelestialCoordinate.h"
#include "beyond/sky/rules/SkyState.h"

namespace game {

// Everything in the garden has a true position, in doubles. The floating origin is the camera's true position. It is
// subtracted from all true positions, and the engine only gets the result.
class ITruePosition {
public:
    virtual ~ITruePosition() = default;
    virtual DVector3 GetRealSolution() const = 0;
};

// Gives an object a true position that doesn't follow an orbit. The registry places it after each solve.
class ApplyFloatingOrigin final : public engine::Component, public ITruePosition {
public:
    DVector3 truePosition;
    bool bCaptureTruePositionAtStart = false;                  // the true position is where the object was first put
    engine::Ref<engine::SceneObject> overrideSourcePosition;   // this object is moved instead
    engine::Ref<engine::SceneObject> overrideCameraTargetPosition;   // the camera aims at this instead
    bool dontRegister = false;                       // the object is placed, but isn't registered as a body
    engine::Ref<engine::SceneObject> registerRoot;   // the body, if it isn't this object

    void SetTruePosition(const DVector3& position) { truePosition = position; }
    DVector3 GetRealSolution() const override { return truePosition; }
    DVector3 GetRealSolutionCameraOffset() const;
    engine::SceneObject& ResolveTransform() const {
        return overrideSourcePosition ? *overrideSourcePosition : object();
    }
    engine::SceneObject& GetRegistrationTarget() const { return registerRoot ? *registerRoot : object(); }
    void Place(const DVector3& floatingOrigin) const;

    // The object that stands for the whole body of which this is a part.
    static engine::SceneObject* TryResolveTemplateRoot(engine::SceneObject& part);

    void OnCreate() override;
};

// Places a star or a galaxy by its celestial coordinates.
class CelestialLocation final : public engine::Component {
public:
    CelestialCoordinate coordinate;
    engine::Ref<ApplyFloatingOrigin> target;

    void SyncPosition();

    void OnCreate() override;
};

}   // namespace game
