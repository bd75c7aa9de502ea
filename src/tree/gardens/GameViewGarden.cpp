#include "tree/gardens/GameViewGarden.h"

#include "items/ItemInfo.h"
#include "presentation/CameraHandlerTarget.h"
#include "tree/gardens/life/GameStateManager.h"
#include "tree/gardens/life/SpawnOnPlanet.h"
#include "tree/views/GameViewTechTree.h"

using namespace engine;

namespace game {

GameViewGarden::GameViewGarden() {
    isGarden = true;
    camMovement = CamMovement::Spin;
    dragSensitivity = 0.12f;
    slowdownSpeed = 2;
    fov = 40;
    SetFovLimits(14, 55);
}

void GameViewGarden::Init() {
    if (HaveAlreadyInit()) return;
    GameView::Init();
    Spawner = object().GetInChildren<SpawnOnPlanet>(Inactive::Include);
    if (Spawner) Spawner->Init();
    for (GameStateManager* manager : object().GetAllInChildren<GameStateManager>(Inactive::Include)) {
        initTracker.InitObject(manager);
        spawnerDict.try_emplace(manager->itemID, manager);
    }
}

bool GameViewGarden::Holds(const ItemInfo& item) const {
    return spawnerDict.contains(item.type) || (Spawner && Spawner->KindOf(item));
}

void GameViewGarden::SelectNeighbour(int direction) {
    std::vector<GardenObject*> firsts;   // of each kind
    auto placeOf = [&](const GardenObject& life) {
        return std::ranges::find(firsts, life.item, &GardenObject::item) - firsts.begin();
    };
    for (GardenObject* life : object().GetAllInChildren<GardenObject>()) {
        if (placeOf(*life) == std::ssize(firsts)) firsts.push_back(life);
    }
    if (firsts.empty()) return;
    auto count = std::ssize(firsts), next = GardenObject::selected ? placeOf(*GardenObject::selected) + direction : 0;
    GardenObject& chosen = *firsts[size_t((next + count) % count)];
    chosen.Select();
    chosen.CamHandlerTarget().ApplyCamSettings();
}

// Each visit begins with the whole garden in the picture, turned as it was left.
void GameViewGarden::Load(ItemInfo* info) {
    CameraHandlerTarget& whole = *Get<CameraHandlerTarget>();
    goFollowing = whole.TargetTransform();
    savedCHT = lastCamTarget = whole;
    camDistance = whole.FittingDistance();
    viewHeight = whole.followHeight3 * camDistance / whole.followCamDist4;
    fov = whole.fov;
    GameView::Load(info);
}

void GameViewGarden::Unload() {
    if (GardenObject::selected) GameViewTechTree::SetCurrentInfo(nullptr);
    GardenObject::Deselect();
    GameView::Unload();
}

}   // namespace game
