/*
 * Works through a queue of pieces from the front, as far as the frame's time allows. A piece whose
 * model isn't at hand holds up all behind it, so pieces run in the order they were added.
 */
#include "tree/gardens/building/Scenery.h"

#include "engine/figures/Figure.h"
#include "engine/scene/SceneObject.h"
#include "tree/gardens/life/GardenObject.h"
#include "tree/gardens/loading/LoadingFrameBudget.h"

using namespace engine;

namespace game {

bool Scenery::IsNextAtHand() {
    constexpr size_t READ_AHEAD = 12;
    if (IsModelAtHand(pieces.front().model)) return true;
    // The answers don't matter here: this asks ahead for up to 11 further models while the first
    // is awaited.
    for (size_t i = 1; i < std::min(READ_AHEAD, pieces.size()); ++i) IsModelAtHand(pieces[i].model);
    return false;
}

void Scenery::MakeNext() {
    // The piece leaves the queue before it runs, so its work can add further pieces.
    Piece piece = std::move(pieces.front());
    pieces.pop_front();
    piece.make();
}

void Scenery::AddFiguresOfWhatIsOwned() {
    for (GardenObject* life : object().GetAllInChildren<GardenObject>(Inactive::Include)) {
        if (!life->LacksFigure() || !life->object().IsActive()) continue;
        Add(
            [life = Ref(life)] {
                // The object may be gone by the time its turn comes.
                if (life) life->Dress();
            },
            life->ModelPath());
    }
}

bool Scenery::WarmUp() {
    if (!std::exchange(hasFigures, true)) AddFiguresOfWhatIsOwned();
    while (!pieces.empty() && LoadingFrameBudget::HasTimeLeft() && IsNextAtHand()) MakeNext();
    return pieces.empty();
}

void Scenery::Finish() {
    while (!pieces.empty()) MakeNext();
}

Routine Scenery::Build() {
    while (!WarmUp()) co_await NextFrame();
}

}   // namespace game
