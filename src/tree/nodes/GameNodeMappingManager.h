#pragma once

#include <string_view>

namespace engine {
class SceneObject;
}

namespace Tarn::Quill {

// Finds the object that stands for an item: its node in the tree, its row in a store, or its figure in the garden.
// Nodes and rows are known to their items; figures in gardens are registered here.
class GameNodeMappingManager {
public:
    enum class NodeCat : int { DontRecordWarnInEditor = -2, DontRecord, MainTree, SidePanel, Garden1 };
    static bool IsDontRecord(NodeCat cat) {
        return cat == NodeCat::DontRecord || cat == NodeCat::DontRecordWarnInEditor;
    }

    // Only objects in gardens are recorded. A second object takes the place of the first. An object that is gone is not
    // found any more.
    static void RegisterNode(std::string_view itemId, NodeCat cat, engine::SceneObject& object);
    static void UnregisterNode(std::string_view itemId, NodeCat cat);
    static void UnloadScene_ClearMappings();

    // In a garden, an object that wasn't registered is looked for in the view that is shown. Unless the caller asks
    // silently, an item without an object is reported.
    static engine::SceneObject* LookupGameObject(std::string_view itemId, NodeCat cat,
                                                 engine::SceneObject* defaultValue = nullptr, bool bSilent = false);
};

}   // namespace Tarn::Quill
