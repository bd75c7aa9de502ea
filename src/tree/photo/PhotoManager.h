#pragma once

#include "engine/base/Lock.h"
#include "engine/scene/Component.h"
#include "ui/UIManager.h"

namespace game {

class Hud;
class ItemInfo;
class PhotoControls;
class PhotoStage;

// Photo mode: the player frames the view without the HUD, takes a photo, which stops time and counts for missions, and
// may keep it as a file.
class PhotoManager final : public engine::Component {
public:
    enum class Mode { Default, ShareOptions };

    inline static engine::Ref<PhotoManager> instance;
    static void AddTo(Hud& hud);   // also adds the camera button
    static bool IsLoaded() { return instance && instance->hudHold.has_value(); }
    static bool ShowsPhoto() { return instance && instance->mode == Mode::ShareOptions; }
    // Whether nothing marks what the camera looks at. While the player frames, only the main simulation marks it, and
    // the sky as long as its labels are shown.
    static bool HidesBrackets();

    // Opens photo mode for a photo of the item that the current mission asks for. In the main simulation, which has
    // several at once, another one can be requested.
    void Load(ItemInfo* requested = nullptr);
    void Unload();
    void OnTakePhotoPressed();
    void OnRetakePressed() { Load(); }
    void OnSharePressed() { StartRoutine(Share()); }
    void OnHShiftChanged(float degrees) const;
    void OnVShiftChanged(float degrees) const;

    // In the solar system: whether orbits are shown, and whether labels are hidden. Both last until the game is closed.
    inline static engine::Lasting<bool> bOrbit = true, bOverlay = false;
    void OnToggleOrbit();
    void OnToggleOverlay();

    // Goes to the garden in which `item` lives, and there to the being itself. False if the player can't go there.
    static bool TryRouteMainSimPhotoTarget(const ItemInfo& item);
    inline static engine::Lasting<bool> handHoldMode = true;   // if off, the player has to find the being in its garden
    // Whether the object is in the picture, and not far behind what the camera looks at.
    static bool IsObjectVisible(const engine::SceneObject& object);

    void OnCreate() override;
    void OnFixedStep() override;

private:
    void SetMode(Mode newMode);
    void ShowControls() const;
    void SyncStage() const;
    void ChooseMission(ItemInfo* requested);
    void ResetCamera() const;
    engine::Routine Share();

    Mode mode = Mode::Default;
    std::optional<HudHold> hudHold;       // held while photo mode is open
    engine::Lock::Hold life, stillness;   // while the photo is shown, life goes on and time stands still
    engine::Ref<PhotoControls> controls;
    engine::Ref<PhotoStage> stage;
    engine::Ref<ItemInfo> missionItem;
    engine::Tween hiding;
};

// The camera button of the HUD.
class UIBtnPhotoShareOpen final : public engine::Component {
public:
    static void ClickCameraButton();
    static bool IsAnyCameraButtonVisible() { return visible > 0; }

    void OnEnable() override { ++visible; }
    void OnDisable() override { --visible; }

private:
    inline static int visible = 0;
};

}   // namespace game
