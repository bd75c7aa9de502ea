#include "tree/nodes/GameNodeMappingManager.h"

#include <map>

#include "core/GameController.h"
#include "engine/base/Log.h"
#include "items/ItemInfo.h"
#include "stores/rows/UIItem.h"
#include "tree/gardens/GameViewGarden.h"
#include "tree/gardens/life/GameStateManager.h"
#include "tree/nodes/NodeBase.h"

using namespace engine;
using namespace game;

namespace Tarn::Quill {

using NodeCat = GameNodeMappingManager::NodeCat;

namespace {

Lasting<std::map<std::pair<std::string, NodeCat>, Ref<SceneObject>>> mappings;

SceneObject* FindInGarden(std::string_view itemId) {
    auto recorded = mappings->find({std::string(itemId), NodeCat::Garden1});
    if (recorded != mappings->end() && recorded->second) return recorded->second.Get();

    auto* garden = dynamic_cast<GameViewGarden*>(GameController::CurrentView());
    if (!garden) return nullptr;
    auto manager = garden->spawnerDict.find(itemId);
    return manager != garden->spawnerDict.end() && manager->second ? &manager->second->object() : nullptr;
}

SceneObject* Find(std::string_view itemId, NodeCat cat) {
    if (cat == NodeCat::Garden1) return FindInGarden(itemId);
    const ItemInfo* item = ItemInfo::FindItemOrNull(itemId);
    if (item && cat == NodeCat::MainTree && item->lifeTile) return &item->lifeTile->object();
    if (item && cat == NodeCat::SidePanel && item->uiView) return &item->uiView->object();
    return nullptr;
}

}   // namespace

void GameNodeMappingManager::RegisterNode(std::string_view itemId, NodeCat cat, SceneObject& object) {
    if (!IsDontRecord(cat)) (*mappings)[{std::string(itemId), cat}] = object;
}

void GameNodeMappingManager::UnregisterNode(std::string_view itemId, NodeCat cat) {
    mappings->erase({std::string(itemId), cat});
}

void GameNodeMappingManager::UnloadScene_ClearMappings() { mappings->clear(); }

SceneObject* GameNodeMappingManager::LookupGameObject(std::string_view itemId, NodeCat cat, SceneObject* defaultValue,
                                                      bool bSilent) {
    if (SceneObject* found = Find(itemId, cat)) return found;
    if (bSilent) return defaultValue;
    // A row exists only while it is in view, so only a garden's missing object is an error.
    if (cat == NodeCat::Garden1) LogError("No garden has an object for \"{}\"", itemId);
    else LogInfo("\"{}\" has no object of the kind {}", itemId, int(cat));
    return defaultValue;
}

}   // namespace Tarn::Quill
