#pragma once

#include "beyond/sky/labels/BeyondLabelOverride.h"
#include "beyond/sky/labels/Occlusion.h"
#include "engine/canvas/Pointers.h"

namespace engine {
class CanvasGroup;
class CanvasRect;
class Graphic;
class Label;
}   // namespace engine

namespace game {

class CameraHandlerTarget;
class GardenObject;

// What marks a body on the screen: a bracket, a dot and its name. A tap takes the camera to the body. The mark's object
// is named after the item, as in "s_luna.overlay".
class BeyondOverlay final : public engine::Component, public engine::PointerClickHandler {
public:
    static constexpr std::string_view OverlayNameSuffix = ".overlay";

    static BeyondOverlay& AddTo(engine::SceneObject& parent, GardenObject& body);

    engine::Ref<GardenObject> gardenObj;
    bool camCulled = false;        // the body isn't drawn
    bool bDisallowFocus = false;   // a tap selects it, and leaves the camera where it is
    float minSize = 30;
    engine::Event<const std::string&> overlayListeners;   // BeyondLabelOverride has changed the label

    const std::string& GetOverlayText() const;
    void SetLabel(std::string_view text);
    float Alpha() const;

    void OnPointerClick(engine::PointerEvent&) override;

    // --- Called by nobody today

    const OccludableLabel& Occlusion() const { return occlusion; }

private:
    friend class BeyondOverlayController;

    // The controller calls Measure for each overlay that may show, ranks them all, and then calls Refresh.
    void Measure(std::span<const engine::Rect> covered);   // with the places on the canvas that the HUD covers
    void Refresh(float part);
    void HideAtOnce();
    bool IsBehind(const BeyondOverlay& focus) const;   // the disc of `focus` covers this body

    void TrySyncLabel(double distanceSquared);
    // How far the label's lower edge is above the middle of the bracket.
    float LabelHeight(std::span<const engine::Rect> covered) const;
    void PlaceParts();

    engine::Ref<CameraHandlerTarget> cht;
    engine::Ref<SolarBracketConfig> bracketConfig;
    std::optional<BeyondLabelOverrideCacher> labelCacher;
    int languageVersion = -1;

    engine::CanvasRect* rect = nullptr;
    engine::CanvasGroup* group = nullptr;
    engine::Graphic *brackets = nullptr, *dot = nullptr, *touchArea = nullptr;
    engine::Label* label = nullptr;
    engine::Vector2 labelSize{0};
    engine::Color baseColor, currentColor;

    OccludableLabel occlusion;
    engine::Rect bracket, name;    // both on the canvas
    engine::Vector2 seenSize{0};   // the body's size on the screen; `bracket` has a least and a greatest size
    double distanceSquared = 0;
    bool allowed = false;
    double sortScore = 0;
};

// A mark of a fixed size at any distance, for bodies that fly by and can be caught.
class FixedSizeOverlay final : public engine::Component {
public:
    static FixedSizeOverlay& AddTo(engine::SceneObject& parent, GardenObject& body);

    engine::Ref<GardenObject> gardenObj;

    static constexpr int ORDER = 102;   // after the garden is solved
    void OnAfterFrame() override;
};

}   // namespace game
