/*
 * Checks every two seconds whether the hunt is on and switches its objects to match. While it is
 * on, the HUD is furnished once, and each view gets its hidden things when it is first shown. The
 * groups map remembers which views are done.
 */
#include "hunts/HuntController.h"

#include "core/GameController.h"
#include "engine/base/Clocks.h"
#include "engine/figures/Figure.h"
#include "engine/motion/Turns.h"
#include "engine/scene/Scene.h"
#include "hunts/hidden/HiddenThing.h"
#include "tree/gardens/building/Scenery.h"
#include "tree/gardens/building/Terrain.h"
#include "tree/hud/Hud.h"
#include "tree/views/GameView.h"
#include "ui/UIManager.h"
#include "ui/hud/PopNote.h"

using namespace engine;

namespace game {

void HuntController::OnStart() {
    GameController::OnViewChange.Connect(this, [this](GameViewID view) { HideThingsIn(view); });
    CheckEventActive();
}

void HuntController::OnFrame() {
    constexpr double CHECK_PERIOD = 2;
    // Real time, so the checks don't depend on the pace of the game's clock.
    checkTimer += clocks().RealDeltaTime();
    if (checkTimer < CHECK_PERIOD) return;
    checkTimer = 0;
    CheckEventActive();
}

void HuntController::CheckEventActive() {
    isActive = hunt->IsOpen() && !hunt->IsOver();
    SetEventObjectsActive(isActive);
    if (!isActive) return;
    hunt->Begin();
    auto* hud = dynamic_cast<Hud*>(ui().hud.Get());
    // The HUD is tested first, so isFurnished stays false until there is one and a later check
    // tries again.
    if (hud && !std::exchange(isFurnished, true)) {
        furnish(*this, *hud->left);
        hud->Notifications->object().MoveToFront();
    }
    // The current view may have been entered before the hunt was on, when its change event placed
    // nothing.
    HideThingsIn(GameController::currentViewID);
}

// Puts the hidden things among the view's props, so that great cutscenes hide them, too. The things look outwards, to
// where the camera passes.
void HuntController::HideThingsIn(GameViewID id) {
    GameView* view = GameController::GetView(id);
    const Scenery* scenery = view ? view->Get<Scenery>() : nullptr;
    if (!isActive || !scenery || groups[id]) return;
    BuildScope building;
    SceneObject& group = AddEventObject(view->object().FindChild("props")->AddChild(hunt->row.name));
    groups[id] = group;
    if (pointer.view == id) {
        SceneObject& figure = AddFigure(group, pointer.figure);
        figure.Get<Figure>()->FitInto(pointer.size);
        figure.SetPosition(scenery->terrain->PointAt(pointer.place));
        // The place itself serves as the direction, seen from the origin: at (3, 4) the figure
        // faces (3, 0, 4).
        figure.SetRotation(LookRotation({pointer.place.x, 0, pointer.place.y}));
    }
    for (const HidingPlace& place : hunt->Places()) {
        if (place.view != id) continue;
        SceneObject& thing = group.AddChild(place.objectID);
        // Half the size is added for things centred on their origin: with size 2 and lift 0 the
        // centre is 1 above the terrain.
        thing.SetPosition(scenery->terrain->PointAt(place.place) + Y_AXIS * (place.lift + place.size / 2));
        thing.SetRotation(LookRotation({place.place.x, 0, place.place.y}));
        thing.SetScale(place.size);
        addThing(thing).Init(*hunt, place);
    }
}

}   // namespace game
