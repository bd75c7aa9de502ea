/*
 * Switches map mode for a garden's view and shows the button for it. The changes go through
 * SetMapMode, which sets the flag kept in the view, resets the camera and then raises
 * onMapModeChanged, to which the buttons listen to redraw themselves. A separate controller on the
 * strip decides whether the button is visible, by the current view and the player's purchases.
 */
#include "tree/gardens/buttons/MapMode.h"

#include "core/GameController.h"
#include "engine/pictures/Sprite.h"
#include "items/ItemInfo.h"
#include "presentation/audio/AudioController.h"
#include "tree/camera/CameraHandlerTarget.h"
#include "tree/cinema/CinemaController.h"
#include "tree/gardens/life/GardenObject.h"
#include "tree/gardens/rules/GardenTable.h"
#include "tree/hud/Hud.h"
#include "tree/views/GameView.h"
#include "tree/views/GameViewTechTree.h"
#include "ui/kit/Look.h"
#include "ui/kit/SmallWidgets.h"

using namespace engine;

namespace game {

void UIBtnMapMode::AddTo(SceneObject& strip) {
    UIToggleButton& button = Look::AddPlaceButton(strip, "Map", FindSprite("ui/icons/map"), Toggle);
    // A quick double click counts as one toggle, instead of switching the map on and straight off
    // again.
    button.takesDoubleClickAsOne = true;
    SceneObject& face = button.object();
    AddHoverName(face, "place_map");
    Hud::PlaceTool(face, LEFT);
    // The controller sits on the strip, not on the button, so hiding the button doesn't switch off
    // the controller that must show it again. Its fields are filled in here because its OnCreate
    // already uses them.
    strip.Add<MapModeActiveController>([&](MapModeActiveController& controller) {
        controller.button = face.Add<UIBtnMapMode>();
        for (const GardenInfo& garden : GardenTable())
            if (!garden.mapOpenedBy.empty()) controller.allowedViews.push_back(garden.view);
    });
}

bool UIBtnMapMode::HasPurchased(std::string_view itemID) {
    const ItemInfo* item = ItemInfo::FindItemOrNull(itemID);
    return item && (item->OwnsAnyAmountOf() || item->TimesBought() > 0);
}

bool UIBtnMapMode::IsAvailable(GameViewID viewID) {
    const GardenInfo* garden = FindGarden(viewID);
    return garden && HasPurchased(garden->mapOpenedBy);
}

void UIBtnMapMode::SetMapMode(GameView* view, bool active, bool playTransition) {
    // Availability is checked just for switching on. Switching off must work without it, or
    // EnforceAvailability could not end a map mode that is no longer available.
    if (!view || (active && !IsAvailable(view->viewID))) return;
    bool before = std::exchange(view->mapViewActive, active);
    if (auto* whole = view->Get<CameraHandlerTarget>()) {
        // Asks for the selection before Deselect gives it up.
        if (GardenObject::selected) GameViewTechTree::SetCurrentInfo(nullptr);
        GardenObject::Deselect();
        CameraHandlerTarget::lastTarget = whole;   // otherwise the call below would play a transition of its own
        whole->ApplyCamSettings(0, false);
        if (playTransition) {
            active ? cinema().EnterRuzizudedEffect() : cinema().ExitRuzizudedEffect();
            AudioController::getSingleton().PlaySfx("mapMode"_sound, 0.7f, active ? 1 : 0.7f);
        }
    }
    // Raised last, so listeners read the new flag. Asking for the mode that is already on resets
    // the camera again but raises nothing.
    if (active != before) onMapModeChanged.Raise();
}

void UIBtnMapMode::Toggle() {
    if (GameView* view = GameController::CurrentView()) SetMapMode(view, !view->mapViewActive, true);
}

void UIBtnMapMode::Activate() { SetMapMode(GameController::CurrentView(), true, true); }

void UIBtnMapMode::Deactivate() { SetMapMode(GameController::CurrentView(), false, true); }

void UIBtnMapMode::EnforceAvailability(GameView& view) {
    // Ends the mode without effect or sound, as the player didn't ask for it.
    if (view.mapViewActive && !IsAvailable(view.viewID)) SetMapMode(&view, false, false);
}

void UIBtnMapMode::OnCreate() {
    onMapModeChanged.Connect(this, [this] { Refresh(); });
}

void UIBtnMapMode::Refresh() const {
    const GameView* view = GameController::CurrentView();
    Get<UIToggleButton>()->SetActiveMenuItem(view && view->mapViewActive);
}

void MapModeActiveController::OnCreate() {
    // Each view has its own flag, so a change of view can change the button's look without
    // onMapModeChanged being raised.
    GameController::OnViewChange.Connect(this, [this](GameViewID) {
        OnFixedStep();
        button->Refresh();
    });
    OnFixedStep();
}

void MapModeActiveController::OnFixedStep() {
    GameViewID view = GameController::currentViewID;
    // The list of views is fixed when the strip is built, while availability can change with a
    // purchase, so it is asked again at each step.
    button->object().SetActive(std::ranges::count(allowedViews, view) > 0 && UIBtnMapMode::IsAvailable(view));
}

}   // namespace game
