// The inhabitants of a view, and the steps from one inhabitant to the next.

#include "engine/animation/Animator.h"
#include "items/ItemInfo.h"
#include "tree/camera/CameraHandlerTarget.h"
#include "tree/gardens/life/GameStateManager.h"
#include "tree/gardens/life/Roaming.h"
#include "tree/gardens/life/SpawnOnPlanet.h"
#include "tree/gardens/loading/GardenLoader.h"
#include "tree/views/GameView.h"

using namespace engine;

namespace game {

void GameView::InitLife() {
    Spawner = object().GetInChildren<SpawnOnPlanet>(Inactive::Include);
    if (Spawner) Spawner->Init(GardenLoader::DeferGardenPopulation);
    for (GameStateManager* manager : object().GetAllInChildren<GameStateManager>(Inactive::Include)) {
        initTracker.InitObject(manager);
        spawnerList.emplace_back(manager);
        spawnerDict.try_emplace(manager->itemID, manager);
    }
    for (GardenPath* path : object().GetAllInChildren<GardenPath>(Inactive::Include)) path->Init();
}

bool GameView::Holds(const ItemInfo& item) const {
    return spawnerDict.contains(item.type) || (Spawner && Spawner->Holds(item));
}

void GameView::ClearDestroyedCamReferences() {
    auto forget = [](auto& component) {
        for (const SceneObject* part = component ? &component->object() : nullptr; part; part = part->Parent()) {
            if (part->IsDestroyed()) component = nullptr;
        }
    };
    forget(savedCHT);
    forget(lastCamTarget);
    forget(selectedGardenObj);
}

void GameView::ScaleGardenObjects() const {
    for (const GardenObject* life : object().GetAllInChildren<GardenObject>()) {
        SceneObject& body = life->animator ? life->animator->object() : life->Body();
        body.SetScale(body.Scale() * gardenObjectScale);
    }
}

// The stops are the first of each kind that the spawner has made, and the first of each manager.
void GameView::SelectNeighbour(int direction) {
    std::vector<GardenObject*> stops = Spawner ? Spawner->FirstOfEachKind() : std::vector<GardenObject*>();
    for (const Ref<GameStateManager>& manager : spawnerList) {
        if (!manager || manager->ignoreReticle || !manager->ShowsFirst()) continue;
        if (auto* first = manager->instructions[0].gameObject->GetInChildren<GardenObject>()) stops.push_back(first);
    }
    if (stops.empty()) return;
    auto managerOf = [](const GardenObject& life) { return life.object().GetInParents<GameStateManager>(); };
    auto current = std::ranges::find_if(stops, [&](const GardenObject* stop) {
        const GardenObject* selected = GardenObject::selected.Get();
        if (!selected) return false;
        return managerOf(*selected) ? managerOf(*selected) == managerOf(*stop) : selected->item == stop->item;
    });
    auto count = std::ssize(stops), start = current == stops.end() ? 0 : current - stops.begin();
    GardenObject& chosen = *stops[size_t((start + direction + count) % count)];
    chosen.Select();
    chosen.CamHandlerTarget().ApplyCamSettings();
}

}   // namespace game
