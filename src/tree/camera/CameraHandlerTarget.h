#pragma once

#include "engine/base/Lock.h"
#include "engine/canvas/Pointers.h"
#include "engine/scene/Component.h"

namespace engine {
class MeshRenderer;
}   // namespace engine

namespace game {

class CameraHandler;
class GameView;

// Something to which the camera can go: a creature, a planet, a whole view. The target says from where the camera looks
// at it.
class CameraHandlerTarget final : public engine::Component,
                                  public engine::PointerDownHandler,
                                  public engine::PointerUpHandler {
public:
    enum class ApplySettings : int { OnPointerUp, OnPointerDown, ScriptOnly };

    float followHeight3 = -5, followCamDist4 = 40;   // the camera's height and distance
    float fov = 50;
    float minCameraDist = -1;   // the nearest that the camera may come; less than 0 stands for half of `followCamDist4`
    engine::Ref<engine::SceneObject> overrideTarget;   // what the camera follows; null for this object
    // The object that the brackets frame; null for the object that the camera follows.
    engine::Ref<engine::SceneObject> overrideTargetBrackets;
    bool rotateAwayFromCenter = false;   // the camera looks from the side on which it is now
    float followSmoothTime2 = 0.5f, lookSmoothTime3 = 0.3f;

    ApplySettings applySettings = ApplySettings::OnPointerUp;
    bool allowSelection = true;
    inline static engine::Permission allowSelectionGlobal;
    bool showReticule2 = true;
    float overlayRadiusScalar = 1.5f;   // the brackets' size, in radii of what they frame
    float bracketRadius = 0;   // the radius of the framed object, at a scale of 1; 0 stands for that of its renderers
    int importance = 1;

    // In a view's map mode the player pans over this target instead of turning around it.
    bool allowPan = false;
    float panCamDist = 10, panCamHeight = 60;   // in a wide window; in others the camera goes further away
    float panMinFov = 40, panMaxFov = 90;
    // The limits of the field of view while the player turns around the target; null for the view's own.
    std::optional<std::pair<float, float>> spinFov;

    // Sends the camera to this target. A duration below 0 and a distance of 0 stand for the target's own values.
    void ApplyCamSettings(float overrideDuration = -1, bool playSound = true, float overrideCamDist = 0) {
        ApplyCamSettingsAdvanced(overrideDuration, playSound, overrideCamDist, false);
    }
    // Sends the camera to this target. In the solar system a module flies it there, however long that takes, unless
    // `bInstant` puts it there at once.
    void ApplyCamSettingsAdvanced(float overrideDuration, bool playSound, float overrideCamDist, bool bInstant);
    inline static engine::Ref<CameraHandlerTarget> lastTarget;

    engine::SceneObject& TargetTransform() const { return overrideTarget ? *overrideTarget : object(); }
    engine::SceneObject& BracketTargetTransform() const {
        return overrideTargetBrackets ? *overrideTargetBrackets : TargetTransform();
    }
    // The distance from which all of the target is seen, also in tall windows.
    float FittingDistance() const;
    float GetMinCameraDist() const { return minCameraDist < 0 ? followCamDist4 / 2 : minCameraDist; }
    // The target's size with room for brackets: in the world, and in pixels of the screen.
    float GetOverlayRadius() const;
    engine::Rect ScreenRect() const;
    bool CanSelectWithPointer() const;   // never on the singularity's node, whose taps are its own
    // The target's place on the screen, without room for brackets. It is right for the largest bodies, too. Null while
    // the target is behind the camera.
    std::optional<engine::Rect> GetScreenSpaceRectAdvanced() const;
    double GetCameraDistanceSquared() const;

    void OnPointerDown(engine::PointerEvent& event) override { TakePointer(event, ApplySettings::OnPointerDown); }
    void OnPointerUp(engine::PointerEvent& event) override { TakePointer(event, ApplySettings::OnPointerUp); }

    // --- For tests and tools

    // The mesh that stands for the target: the one that is marked, or else the last that is shown. Null for none.
    engine::MeshRenderer* GetFirstRenderer() const;

private:
    void TakePointer(const engine::PointerEvent& event, ApplySettings on);
    void SetUpView(GameView& view) const;
    void Follow(CameraHandler& camera, float overrideCamDist, bool bInstant);
};

class CHTImportantRendererMarker final : public engine::Component {};

// Marks an object that stands for a target elsewhere.
class CameraHandlerTargetPointer final : public engine::Component {
public:
    engine::Ref<CameraHandlerTarget> referenceTarget;
};

// The target that an object stands for; null if there is none.
CameraHandlerTarget* ResolveCHT(const engine::SceneObject& object);

// Sends the camera back to the view itself, and selects nothing.
void DoCancelSelectionHelper();

}   // namespace game
