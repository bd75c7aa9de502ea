#pragma once

#include "core/GameViewID.h"
#include "core/InitializationTracker.h"
#include "engine/base/Color.h"
#include "engine/base/Lock.h"
#include "engine/base/Vector.h"
#include "engine/scene/Component.h"

namespace game {

class CameraHandler;
class CameraHandlerTarget;
class GameStateManager;
class GardenObject;
class ItemInfo;
class SpawnOnPlanet;

// A place that the camera can show: the tree, the earth, a garden. One view is shown at a time; the simulation's
// controller changes them. A view knows how its camera stands and how fingers move the camera, and remembers where the
// player left it.
class GameView : public engine::Component, public Quill::Util::IInit {
public:
    // The answer of the camera to a drag.
    enum class CamMovement : int {
        None,
        Spin,            // turns the camera around its root
        XYPan,           // moves the camera along the picture
        TempSpinWorld,   // a drag turns the camera; the glide after it turns `tempWorldTransform`
        XZPan,           // moves the camera over the ground; two fingers or the right button turn it
        PanSpinToggle,
    };

    GameViewID viewID = GameViewID::EARTH;
    bool isGarden = false;

    // -- How the camera stands, and where it was left

    float fov = 50, minFov = 20, maxFov = 80;
    float camDistance = 200, viewHeight = 0;
    engine::Vector3 rotation{0};
    engine::Vector2 lensShift{0};   // how far the target stands from the middle, in widths and heights of the picture
    std::optional<engine::Vector3> lastCamPos;
    engine::Ref<engine::SceneObject> camSpawnLocation;   // where the camera begins; null for the view itself
    engine::Ref<engine::SceneObject> goFollowing;
    engine::Ref<CameraHandlerTarget> savedCHT, lastCamTarget;
    engine::Ref<GardenObject> selectedGardenObj;
    // Also forgets references to objects that are destroyed at the end of this frame.
    void ClearDestroyedCamReferences();

    void SetFovLimits(float least, float most) { minFov = least, maxFov = most; }
    void RestoreMinMaxFov() { SetFovLimits(origMinFov, origMaxFov); }

    // -- How the player moves the camera

    static constexpr float ZoomSpeedMouse = 0.03f;   // how far a notch of the wheel zooms, as a part of the zoom range
    static constexpr float KeyboardPanSpeed = 30;    // in units a second
    inline static engine::Lock disableCamMovement;   // held while something else moves the camera
    inline static engine::Lock disableKeyboardTutorial;

    CamMovement camMovement = CamMovement::None;
    engine::Ref<engine::SceneObject> tempWorldTransform;   // what TempSpinWorld turns; robots keep to this object, too
    // How fast the view still glides after a drag, in units or degrees a second.
    engine::Vector3 moveSpeed{0};
    float slowdownSpeed = 1;     // how much of the speed is lost in a second
    float dragSensitivity = 1;   // how many degrees the camera turns for a pixel
    engine::Vector3 panSensitivity{1};
    // How far the view zooms for each pixel by which fingers part, as a part of the zoom range.
    float ZoomSpeedPinch = 0.004f;
    bool bSpaceLook = false;   // the player may look up and down freely
    bool mapViewActive = false;

    // How far the root may go from the view. A radius takes the place of the bounds on the ground.
    std::array<float, 2> BoundsX{-20000, 20000}, BoundsZ{-20000, 20000};
    float boundRadius = 0;
    // When the player pans along the picture, its edges stay within the bounds, not only its middle.
    bool clampBasedOnExtents = false;

    // -- How the view looks and sounds

    engine::Color vignetteColor = engine::BLACK;   // transparent for no vignette
    float vignetteStrength = 0.3f;
    float bloomStrength = 0.5f;
    std::string sfx, enterSfx;   // the sounds when the player leaves and enters the view
    bool camChangeSfx = true;

    // -- What lives in the view (GameViewLife.cpp)
    engine::Ref<SpawnOnPlanet> Spawner;
    std::vector<engine::Ref<GameStateManager>> spawnerList;
    std::map<std::string, engine::Ref<GameStateManager>, std::less<>> spawnerDict;   // by the id of the item
    bool Holds(const ItemInfo& item) const;   // whether the item has a place here, owned or not
    // These functions select the next kind that is shown, and the one before.
    void SelectNextSpawner() { SelectNeighbour(1); }
    void SelectPrevSpawner() { SelectNeighbour(-1); }
    float gardenObjectScale = 1;

    // -- Life of the view. Views are built with their scene; setting them up hides them.

    void Init() override;
    void Cleanup() override;
    bool HaveAlreadyInit() const { return bHasInit; }

    // Shows the view, with an item in the middle if there is one. Does nothing before the view is set up.
    virtual void Load(ItemInfo* info = nullptr);
    virtual void Unload();
    virtual bool GoBack() { return false; }   // goes back one step within the view; false if there is none
    void SaveCamSettings();                   // keeps the camera's present place for the next visit
    void ShowVignette() const;

    virtual void SetStartPosition(ItemInfo* info);
    // Places the camera at an object, where the view can do that; else, or for null, as at the start.
    virtual void SetPositionOnObject(engine::SceneObject* /*shown*/) { SetStartPosition(nullptr); }
    virtual void SetStartRotation();

    // -- Movement, also for keys, controllers and sequences

    virtual void SetTargetZoom(float part);               // goes by a part of the zoom range; less than 0 goes nearer
    void DoZoomOperation(float direction, float power);   // a positive direction goes nearer
    virtual void SpinCamera(engine::Vector2 degrees);     // turns the camera
    void DoSpin(engine::Vector2 degrees);                 // as a drag or a stick does: the camera also glides on
    void SpinWorld(engine::Vector2 degrees);              // turns `tempWorldTransform`
    void PanTo(engine::Vector2 destination, float duration);
    void EnforceMapCameraBounds();
    void OnPhotoModeUnloaded();   // makes the camera level again
    engine::Vector2 GetViewPositionCurrent() const;
    virtual void ModifyViewPosition(engine::Vector2 delta);
    // The pitches that the camera may have: above the horizon and below it.
    virtual engine::Vector4 CalculateCameraHeightClamping() const;
    // How far the player may zoom out now, and where the root may be panned to along the picture.
    virtual float FurthestFov() const { return maxFov; }
    virtual engine::Rect PanArea() const;
    virtual float NearPlane(bool inMapMode) const { return inMapMode ? 300 : 0.3f; }

    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;
    void OnDestroy() override { Cleanup(); }

    // --- For tests and tools

    void ScaleGardenObjects() const;

protected:
    // Overridden by views that the player may see only once the camera stands right.
    virtual bool ActivateAfterCameraPlacement() const { return false; }
    virtual void PrepareForActivation() {}
    // How many notches a turn of the wheel counts for.
    virtual float NotchesOf(float turned) { return turned; }

    Quill::Util::InitializationTracker initTracker;

    // The place nearest to the given one to which the camera may go.
    virtual engine::Vector3 ClampXY(engine::Vector3 place) const;

private:
    void InitLife();
    void SelectNeighbour(int direction);
    void ShowLight() const;
    void Drag(engine::Vector2 pixels);
    engine::Vector3 PanStep(engine::Vector2 pixels) const;
    void PanCameraXY(engine::Vector2 delta);
    void PanCameraXZ(engine::Vector3 delta);
    void Scroll(float notches);
    void Pinch(float spread, engine::Vector2 middle);
    void HandleKeyboard();
    float TimeOfDrag() const;
    void Glide();
    void Move(const engine::Vector3& way, bool isPan);
    engine::Vector3 ClampXZ(engine::Vector3 place) const;

    float origMinFov = 20, origMaxFov = 80;
    bool bHasInit = false;
    bool lastXZMoveWasPan = false;
    engine::Vector3 draggedNow{0};   // how far the player has dragged since the last frame
    float sinceDrag = 0;             // seconds in frames without a drag
    std::vector<engine::ScopedConnection> touches;
};

}   // namespace game
