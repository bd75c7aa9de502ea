#pragma once

#include "engine/canvas/Pointers.h"
#include "engine/scene/Component.h"

namespace engine {
class CanvasGroup;
}

namespace game {

class GardenObject;

// A marker over a building of the ancient world. The marker appears as the camera comes near, and is always there on
// the map. A tap on the marker selects the building.
class CivOverlay final : public engine::Component, public engine::PointerClickHandler {
public:
    static constexpr int ORDER = 101;   // the markers move after the camera

    void Init(GardenObject& obj);
    // How visible a marker is from this distance, from 0 to 1.
    static float Presence(float distance, float minDist, float maxDist);

    void OnAfterFrame() override;
    void OnPointerClick(engine::PointerEvent& event) override;

private:
    float Presence() const;

    engine::Ref<GardenObject> gardenObj;
    engine::Ref<engine::CanvasGroup> group;
};

// The layer of the buildings' markers, below the HUD.
class CivOverlayController final : public engine::Component {
public:
    inline static engine::Ref<CivOverlayController> instance;
    static void AddTo(engine::SceneObject& layer);

    CivOverlay& GetGeneratorOverlay(GardenObject& obj) const;
};

}   // namespace game
