#pragma once

#include "core/GameViewID.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace game {

class GameView;

// The button for map mode, in which the player looks down on a garden and moves over it, instead of turning it. Each
// view remembers whether its map mode is on.
class UIBtnMapMode final : public engine::Component {
public:
    static void AddTo(engine::SceneObject& strip);

    static bool IsAvailable(GameViewID viewID);
    // Whether the player bought the item, in this run or an earlier one.
    static bool HasPurchased(std::string_view itemID);
    static void SetMapMode(GameView* view, bool active, bool playTransition);
    // These switch the map mode of the current view.
    static void Toggle();
    static void Activate();
    static void Deactivate();
    static void EnforceAvailability(GameView& view);
    inline static engine::Event<> onMapModeChanged;

    void Refresh() const;

    void OnCreate() override;
};

// Shows the button in the gardens that have a map, once the player has it.
class MapModeActiveController final : public engine::Component {
public:
    engine::Ref<UIBtnMapMode> button;
    std::vector<GameViewID> allowedViews;

    void OnCreate() override;
    void OnFixedStep() override;
};

}   // namespace game
