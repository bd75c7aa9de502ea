#include "tree/gardens/building/Scenery.h"

#include "engine/scene/SceneObject.h"
#include "game/LoadingFrameBudget.h"
#include "tree/gardens/life/GardenObject.h"

using namespace engine;

namespace game {

void Scenery::MakeNext() {
    std::function<void()> piece = std::move(pieces.front());
    pieces.pop_front();
    piece();
}

void Scenery::AddFiguresOfWhatIsOwned() {
    for (GardenObject* life : object().GetAllInChildren<GardenObject>(Inactive::Include)) {
        if (!life->LacksFigure() || !life->object().IsActive()) continue;
        Add([life = Ref(life)] {
            if (life) life->Dress();
        });
    }
}

bool Scenery::WarmUp() {
    if (!std::exchange(hasFigures, true)) AddFiguresOfWhatIsOwned();
    while (!pieces.empty() && LoadingFrameBudget::HasTimeLeft()) MakeNext();
    return pieces.empty();
}

void Scenery::Finish() {
    while (!pieces.empty()) MakeNext();
}

Routine Scenery::Build() {
    while (!WarmUp()) co_await NextFrame();
}

}   // namespace game
