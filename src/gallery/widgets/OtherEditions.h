#pragma once

#include "engine/canvas/Pointers.h"

// Widgets that only editions for other platforms and regions show. No scene of this edition has such a widget.
namespace game {

// Opens, at each tap, the notice that a region's authorities ask for. The edition brings its template.
class PolicyNoticeButton final : public engine::Component, public engine::PointerClickHandler {
public:
    static constexpr const char* NOTICE = "ui/CanvasRegionalPolicy";   // not the game's own policy
    engine::Ref<engine::SceneObject> mainCanvas;

    void OnPointerClick(engine::PointerEvent& event) override;
};

// The badge of an age rating, which is not shown anywhere.
class AgeRatingBadge final : public engine::Component {
public:
    void OnCreate() override { object().SetActive(false); }
};

// Opens a developer's panel that works the storage bridge by hand and lists the data folder. False in production.
bool OpenStorageBridgeTest();

}   // namespace game
