#pragma once

#include "engine/scene/Component.h"
#include "ui/UIManager.h"

namespace game {

class Hud;
class ItemInfo;

// Photo mode: the player frames a garden without the HUD, takes a photo, which stops time and counts for missions, and
// may keep it as a file.
class PhotoManager final : public engine::Component {
public:
    enum class Mode { Default, ShareOptions };

    inline static engine::Ref<PhotoManager> instance;
    static void AddTo(Hud& hud);   // with the camera button, which shows in gardens
    static bool IsLoaded() { return instance && instance->hudHold.has_value(); }

    void Load();
    void Unload();
    void OnTakePhotoPressed();
    void OnRetakePressed() { SetMode(Mode::Default); }
    void OnSharePressed() { StartRoutine(Share()); }
    // Goes to the garden in which this lives, and there to it. False if no garden shows it.
    static bool TryRouteMainSimPhotoTarget(const ItemInfo& item);

    void OnCreate() override;
    void OnDestroy() override;

private:
    void SetMode(Mode newMode);
    void Flash();
    engine::Routine Share();

    Mode mode = Mode::Default;
    std::optional<HudHold> hudHold;   // while it is open
    engine::Ref<engine::SceneObject> controls, framing, shareOptions;
    engine::Ref<engine::Image> flash;
    engine::Tween flashing;
};

}   // namespace game
