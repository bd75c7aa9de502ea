/*
 * Sets up a tappable rock for the gate to the Beyond and centres the map on that gate's own rock.
 * Both look the gate up by SimulationOrigin::Beyond.
 */
#include "gallery/sky/BlackHoleRocks.h"

#include "core/GameController.h"
#include "engine/render/Particles.h"
#include "items/ItemLiterals.h"
#include "simulations/hub/Doors.h"
#include "simulations/hub/TappedRock.h"
#include "simulations/rules/Worlds.h"
#include "tree/nodes/NodeLabels.h"

using namespace engine;

namespace game {

TappedRock& BeyondRock::AddTo(SceneObject& tree) {
    TappedRock& rock = TappedRock::AddTo(tree, WorldGate::Of(SimulationOrigin::Beyond),
                                         TappedRock::OfStone(UIEnterLteButton::AskToEnterBeyondFirstTime));
    rock.object().Add<ClickTheRock>();
    return rock;
}

void TakeMeToBeyondPosition::MoveToBeyondPosition() {
    // OrNull passes a null on if the gate has no rock at the moment.
    GameController::CenterMapOnItem(WorldGate::Of(SimulationOrigin::Beyond).rock.OrNull(), true);
}

}   // namespace game
