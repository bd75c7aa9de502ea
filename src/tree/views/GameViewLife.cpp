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

// The stops are the first of each kind that the spawner has made, and the first of each manager, where there is one.
void GameView::SelectNeighbour(int direction) {
    const GardenObject* selected = GardenObject::selected.Get();
    const GameStateManager* home = selected ? selected->object().GetInParents<GameStateManager>() : nullptr;
    std::vector<GardenObject*> stops = Spawner ? Spawner->FirstOfEachKind() : std::vector<GardenObject*>();
    auto twin = std::ranges::find_if(
        stops, [&](const GardenObject* stop) { return selected && !home && stop->item == selected->item; });
    int64_t current = twin == stops.end() ? 0 : twin - stops.begin();
    for (const Ref<GameStateManager>& manager : spawnerList) {
        if (manager && manager == home) current = std::ssize(stops);
        bool isStop = manager && !manager->ignoreReticle && manager->ShowsFirst();
        stops.push_back(isStop ? manager->instructions[0].gameObject->GetInChildren<GardenObject>() : nullptr);
    }
    for (int64_t i = 1, count = std::ssize(stops); i <= count; ++i) {
        GardenObject* stop = stops[size_t((current + direction * i + count) % count)];
        if (!stop) continue;
        stop->Select();
        return stop->CamHandlerTarget().ApplyCamSettings();
    }
}

}   // namespace game
