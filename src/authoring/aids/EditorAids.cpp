/*
 * Small helpers for authoring: a snapshot of the running items as rows, a renaming of a whole
 * subtree, and a warning for checks that only an editor could run.
 */
#include "authoring/aids/EditorAids.h"

#include "items/ItemInfo.h"
#include "tree/nodes/NodeBase.h"

using namespace engine;

namespace game {

ItemRows CapturePositions() {
    ItemRows nodes;
    for (const auto& [id, item] : ItemInfo::items()) {
        nodes.push_back(*item);
        // Only the copied row gets the tile's position. An item without a tile keeps the position
        // it has stored.
        if (item->lifeTile) nodes.back().position = item->lifeTile->object().Position();
    }
    return nodes;
}

static void SwapBelow(SceneObject& object) {
    std::ranges::replace(object.name, '.', '_');
    LogInfo("{}", object.name);
    for (const auto& child : object.Children()) SwapBelow(*child);
}

void SwapUnderscores::SwapEm() const { SwapBelow(object()); }

void BeyondIssueChecker::RegisterIssueChecker(const SceneObject& object, const std::function<void()>&) {
    LogWarning("{}: calls to 'RegisterIssueChecker' belong in editor-only code", object.name);
}

}   // namespace game
