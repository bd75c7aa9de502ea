/*
 * Finds the scene object that stands for an item in a given category. Garden objects come from a
 * table that RegisterNode fills, or else from the spawners of the current view; nodes of the main
 * tree and rows of the side panel come from the item itself, so registering them is refused.
 * LookupGameObject picks the source by category and gives back the caller's default when nothing
 * is found. UnloadScene_ClearMappings empties the table but leaves what items and views hold.
 */
#include "tree/nodes/GameNodeMappingManager.h"

#include <map>

#include "core/GameController.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Log.h"
#include "items/ItemInfo.h"
#include "stores/rows/UIItem.h"
#include "tree/gardens/life/GameStateManager.h"
#include "tree/nodes/NodeBase.h"
#include "tree/views/GameView.h"

using namespace engine;
using namespace game;

namespace Tarn::Quill {

using NodeCat = GameNodeMappingManager::NodeCat;

namespace {

// The category is part of the key, so one item can have a different object in each category.
Lasting<std::map<std::pair<std::string, NodeCat>, Ref<SceneObject>>> mappings;

std::string Named(NodeCat cat) {
    if (cat == NodeCat::DontRecordWarnInEditor) return "DontRecordWarnInEditor";
    if (cat == NodeCat::DontRecord) return "DontRecord";
    return std::string(NameOf(cat).empty() ? std::to_string(int(cat)) : NameOf(cat));
}

// Items know these objects themselves.
bool IsKnownToItems(NodeCat cat) { return cat == NodeCat::MainTree || cat == NodeCat::SidePanel; }

SceneObject* FindRecorded(std::string_view itemId, NodeCat cat) {
    auto found = mappings->find({std::string(itemId), cat});
    if (found == mappings->end()) return nullptr;
    // An entry outlives its object until it is unregistered, replaced or cleared. Such a dead
    // entry is logged and counts as not found, so a garden lookup goes on to the spawners.
    if (!found->second) LogError("['{}', {}]: found null value, probably means GO was destroyed!", itemId, Named(cat));
    return found->second.Get();
}

SceneObject* FindInGarden(std::string_view itemId, bool bSilent) {
    if (SceneObject* recorded = FindRecorded(itemId, NodeCat::Garden1)) return recorded;
    const GameView* view = GameController::CurrentView();
    if (!view) {
        LogError("GNMM: ERROR: Unsupported mode!/view!");
        return nullptr;
    }
    auto manager = view->spawnerDict.find(itemId);
    if (manager != view->spawnerDict.end() && manager->second) return &manager->second->object();
    // A key with a null spawner is logged even for a silent lookup; bSilent mutes only the message
    // for a missing key.
    if (manager != view->spawnerDict.end()) LogError("GNMM: ERROR: spawnerDict has null gsm! ['{}', Garden1]", itemId);
    else if (!bSilent) LogError("GNMM: WARN: spawnerDict lacks key: ['{}', Garden1]", itemId);
    return nullptr;
}

// An item knows its node and its row; the row exists only while it is in view.
SceneObject* FindByItem(std::string_view itemId, NodeCat cat, bool bSilent) {
    const ItemInfo* item = ItemInfo::FindItemOrNull(itemId);
    if (item && cat == NodeCat::MainTree && item->lifeTile) return &item->lifeTile->object();
    if (item && cat == NodeCat::SidePanel && item->uiView) return &item->uiView->object();
    if (!bSilent) LogInfo("found null or ITEM_ERROR for itemId! ['{}', {}]", itemId, Named(cat));
    return nullptr;
}

}   // namespace

void GameNodeMappingManager::RegisterNode(std::string_view itemId, NodeCat cat, SceneObject& object) {
    if (itemId.empty()) return LogError("RegisterNode: ILLEGAL: Tried to RegisterNode to null itemId!");
    if (IsDontRecord(cat)) return LogError("RegisterNode: ILLEGAL: Tried to register NodeCat of {}", Named(cat));
    if (IsKnownToItems(cat)) {
        return LogInfo(
            "RegisterNode: Unsupported custom node reg: Tried to register NodeCat of {} -- this requires "
            "ENABLE_FULL_MANAGER",
            Named(cat));
    }
    // For a new key this makes an empty entry, which is then filled below. Registering another
    // object under the same key replaces the first without a message; only the same object again
    // is logged.
    Ref<SceneObject>& recorded = (*mappings)[{std::string(itemId), cat}];
    if (recorded == &object)
        LogInfo("WARN: re-Registered same node for ['{}', {}] => {}", itemId, Named(cat), object.name);
    recorded = object;
}

void GameNodeMappingManager::UnregisterNode(std::string_view itemId, NodeCat cat) {
    if (IsDontRecord(cat)) return LogError("UnregisterNode: ILLEGAL: Tried to register NodeCat of {}", Named(cat));
    // Erasing a key that was never recorded does nothing.
    mappings->erase({std::string(itemId), cat});
}

void GameNodeMappingManager::UnloadScene_ClearMappings() { mappings->clear(); }

SceneObject* GameNodeMappingManager::LookupGameObject(std::string_view itemId, NodeCat cat, SceneObject* defaultValue,
                                                      bool bSilent) {
    SceneObject* found = nullptr;
    if (itemId.empty()) LogError("LookupGameObject: requested null itemId!");
    else if (IsDontRecord(cat)) LogError("LookupGameObject: can't request type {}!", Named(cat));
    else if (cat == NodeCat::Garden1) found = FindInGarden(itemId, bSilent);
    else if (IsKnownToItems(cat)) found = FindByItem(itemId, cat, bSilent);
    else LogError("GNMM: ERROR: NodeCat unhandled:  ['{}', {}]", itemId, Named(cat));
    // The default also covers refused requests, such as an empty id, so a caller can't tell these
    // from an item that has no object now.
    return found ? found : defaultValue;
}

}   // namespace Tarn::Quill
