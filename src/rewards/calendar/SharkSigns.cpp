/*
 * Puts two signs on the same spot beside the sharks' tile and leaves it to their gates which one
 * shows, the calendar or the fin. A press on either loads the calendar's panel.
 */
#include "rewards/calendar/SharkSigns.h"

#include "engine/pictures/Sprite.h"
#include "engine/render/Renderer.h"
#include "items/ItemLiterals.h"
#include "online/guests/TreeGuests.h"
#include "rewards/calendar/DailyRewardsInterface.h"
#include "tree/nodes/ItemTree.h"
#include "tree/nodes/NodeBase.h"
#include "ui/kit/AchievementGates.h"

using namespace engine;

namespace game {

void AddSharkSigns() {
    constexpr Vector3 PLACE(1.7f, -1.2f, 0);   // from the tile
    constexpr float SIZE = 1;
    Ref<NodeBase> tile = "item_shark"_item->lifeTile;
    // Without a tile no sign is made, so the tile has to exist before this call.
    if (!tile) return;
    for (bool hasShark : {false, true}) {
        const char* name = hasShark ? "sharks' fin" : "sharks' calendar";
        // The sign is a sibling of the tile, not its child, so its place is worked out from the
        // tile's position once, here.
        SceneObject& sign = tile->object().Parent()->AddChild(name);
        sign.SetPosition(tile->object().Position() + PLACE);
        sign.Add<SpriteRenderer>([&](SpriteRenderer& picture) {
            picture.SetSprite(FindSprite(hasShark ? "ui/rewards/shark" : "ui/calendar/calendar"));
            picture.SetSize(Vector2(SIZE));
        });
        // A controller steps from item to item, so the sign gets one that stands for it.
        ItemInfo::MakeSynthetic(name).triggerable_tree =
            &MakeTappable(sign, SIZE * 0.6f, [](const PointerEvent*) { DailyRewardsInterface::Load(); });
        // The gate is asked long after this function has returned, when the tile may be gone, so
        // it tests the Ref before using it.
        ShowWhile(sign, Gates::All(Gates::CheckRewardAch(hasShark), [tile] {
                      return tile && tile->IsKnown() && ItemTree::SeenDetail() == TileDetail::Words;
                  }));
    }
}

}   // namespace game
