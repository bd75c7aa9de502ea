/*
 * Hands each direct child to one ground probe of the scene, with the same offset.
 */
#include "gallery/garden/TreePlanter.h"
#include "tree/gardens/building/GroundTools.h"

using namespace engine;

namespace game {

void TreePlanter::DropToGround() const {
    GroundProbe ground(scene());
    for (const auto& tree : object().Children()) ground.Drop(*tree, groundOffset);
}

}   // namespace game
