#pragma once

#include "core/GameViewID.h"
#include "engine/scene/Component.h"

namespace engine {
class Image;
}

namespace game {

class ItemInfo;
struct GardenInfo;

// The button of a garden in the strip of places. The button is hidden until the player comes near the garden, then
// shows a lock and a preview, and leads there once the garden is open. While the garden is being loaded, the button's
// place stays free. In its own garden the button switches map mode.
class GardenBtn final : public engine::Component {
public:
    enum class PreviewState { Locked, Preview, Unlocked };

    static GardenBtn* Find(GameViewID view);   // null for a view without a button

    const GardenInfo* garden = nullptr;
    GameViewID viewID() const;
    std::string NameTerm() const;
    ItemInfo& FirstLife() const;
    PreviewState State() const;
    // Whether the player can go there. What opens a garden may last over a reboot, and what it is loaded with doesn't.
    bool IsOpen() const;
    void Refresh();
    void OnClick() const;

private:
    friend class GardenButtons;
    bool WasOpenInAnEarlierRun() const;
    void PopPreview() const;
    void RefreshMapModeIndicator() const;

    engine::Ref<engine::Image> mapModeIndicator;
    engine::Ref<engine::SceneObject> alert;       // shown while the preview is new, and not looked at yet
    engine::Ref<engine::SceneObject> freePlace;   // stands in for the button while the garden is on its way
    std::optional<PreviewState> shown;
};

// All buttons of gardens.
class GardenButtons final : public engine::Component {
public:
    static void AddTo(engine::SceneObject& strip);

    void OnFixedStep() override;

private:
    friend class GardenBtn;
    void Refresh();

    inline static engine::Ref<GardenButtons> instance;
    std::vector<engine::Ref<GardenBtn>> gardenBtns;
    int stepsUntilLook = 0;
};

}   // namespace game
