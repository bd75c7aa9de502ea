/*
 * Sets the owned amount of one item to 1 at the start; an unknown id changes nothing.
 */
#include "tree/nodes/StartNode.h"

#include "engine/render/Renderer.h"
#include "items/ItemInfo.h"
#include "tree/nodes/LifeTile.h"

using namespace engine;

namespace game {

void StartNode::OnStart() {
    if (ItemInfo* first = ItemInfo::FindItemOrNull(itemID)) first->SetOwned(1);
}

}   // namespace game
