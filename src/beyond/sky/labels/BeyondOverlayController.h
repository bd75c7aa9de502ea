#pragma once

#include "engine/base/Vector.h"
#include "engine/scene/Component.h"

namespace game {

class BeyondOverlay;
class FixedSizeOverlay;
class GameViewBeyondGarden;
class GardenObject;
struct OccludableLabel;

// Gives every body of the solar garden its overlay, and decides in each frame which of them show.
class BeyondOverlayController final : public engine::Component {
public:
    static constexpr int ORDER = 102;   // after the garden is solved, and the reticule placed

    inline static engine::Ref<BeyondOverlayController> instance;
    // False hides all overlays, as in other views, cutscenes and photos. It is true again in the next scene.
    static bool& allowOverlay();

    float alphaLerpSpeed = 8;
    bool bDisableZoomTiers = true;   // if false, a body's label shows only in the tiers that the body names

    // For bodies that come and go. Answers null for a body that has nothing to put a bracket around.
    BeyondOverlay* TryRegisterGardenObject(GardenObject& body);
    void TryUnregisterGardenObject(GardenObject& body);
    BeyondOverlay* LookupBeyondOverlay(const GardenObject& body) const;
    void ForceRegen() { bRegen = true; }   // looks for new bodies in the next frame

    void OnCreate() override;
    void OnAfterFrame() override;

    // --- Called by nobody today

    static int RationalPercent(int part, int whole);   // rounded; 0 of nothing
    // The nearest object from `part` upwards that has a GameStateManager.
    static engine::SceneObject* FindGameStateParent(engine::SceneObject& part);
    static void RaiseForceRegen() {
        if (instance) instance->ForceRegen();
    }

private:
    struct OverlayInfo {
        engine::Ref<GardenObject> gardenObj;
        engine::Ref<BeyondOverlay> overlay{};
        engine::Ref<FixedSizeOverlay> mark{};
    };
    void Generate();
    void DropOverlays(const GardenObject* body);
    // The steps of a frame.
    void RankOverlays(const GameViewBeyondGarden* garden, bool areAllowed);
    void SortOverlays();
    void RefreshOverlays();
    void HideCovered();

    std::vector<OverlayInfo> allOverlays;
    std::vector<BeyondOverlay*> activeOverlays;   // filled during a frame
    std::vector<OccludableLabel*> ranked;
    std::vector<engine::Rect> covered;   // areas that the HUD covers, on the canvas
    double untilLook = 0;
    bool bRegen = true;
};

}   // namespace game
