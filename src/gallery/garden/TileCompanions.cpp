/*
 * Ties scene objects to the items of the tree: parts appear by the amount owned, placeholders
 * become nodes or get their real materials, and a start item is given out.
 */
#include "gallery/garden/TileCompanions.h"

#include "engine/base/Log.h"
#include "engine/render/Renderer.h"
#include "items/ItemInfo.h"
#include "tree/nodes/LifeTile.h"
#include "tree/nodes/TreeBuilder.h"

using namespace engine;

namespace game {

bool ToggleGameObjectsWhenTileOwnsAmount::CheckCondition() const {
    const ItemInfo* item = lifeTile ? lifeTile->itemInfo.Get() : nullptr;
    return item && (minOwned == 1 ? item->OwnsAnyAmountOf() : item->OwnedInt() >= minOwned);
}

// Objects are hidden before others are shown, because some may be in both sets.
void ToggleGameObjectsWhenTileOwnsAmount::Sync() {
    if (!IsEnabled()) return;
    // A tile that is gone later counts as one whose item nobody owns.
    if (!lastCondition && !lifeTile) {
        lifeTile = object().GetInParents<LifeTile>(Inactive::Include);
        if (!lifeTile) {
            LogError("ToggleGameObjectsWhenTileUnlocked: no parent tile!");
            return SetEnabled(false);
        }
    }
    bool isMet = CheckCondition();
    // An unchanged condition ends here, so frequent calls touch nothing.
    if (std::exchange(lastCondition, isMet) == isMet) return;
    // If the condition is met, the first pass hides the `hide` lists and the second shows the
    // `show` lists; if not, the first hides the `show` lists and the second shows the `hide`
    // lists.
    for (bool isShown : {false, true}) {
        for (const Ref<Renderer>& renderer : isShown == isMet ? showRends : hideRends) {
            if (renderer) renderer->SetEnabled(isShown);
        }
        for (const Ref<SceneObject>& part : isShown == isMet ? showGameObjects : hideGameObjects) {
            if (part) part->SetActive(isShown);
        }
    }
}

NodeBase* InstantiateTile::Spawn() const {
    // The placeholder's name must be the id of an item, or no node is made.
    ItemInfo* item = ItemInfo::FindItemOrNull(object().name);
    if (!item) return nullptr;
    NodeBase& node = TreeBuilder::AddNode(*item, *object().Parent());
    node.object().name = "node_" + item->type;
    node.object().SetPosition(object().Position());
    node.Init(*item);
    // Comes last, as the node takes its parent and position from this object.
    if (item->category == CategoryType::GLITCH) object().Destroy();
    return &node;
}

void StartNode::OnStart() {
    if (ItemInfo* first = ItemInfo::FindItemOrNull(itemID)) first->SetOwned(1);
}

void FixPlaceholderMaterials::PreprocessTile() {
    if (std::exchange(bAppliedOnce, true)) return;
    // An empty list stands for all meshes below, inactive ones too.
    if (targetRenderers.empty()) {
        for (MeshRenderer* mesh : object().GetAllInChildren<MeshRenderer>(Inactive::Include))
            targetRenderers.emplace_back(mesh);
    }
    for (const Ref<MeshRenderer>& mesh : targetRenderers) {
        if (mesh) mesh->materials = matActual;
    }
}

}   // namespace game
