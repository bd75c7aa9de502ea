/*
 * Makes the new garden under the old one's parent, then destroys the old ones; without
 * `oldGardenMan` there is no parent to use, so nothing happens.
 */
#include "gallery/garden/CivGardenToggle.h"

#include "engine/system/DataFile.h"
#include "tree/gardens/GameViewGarden.h"
#include "tree/gardens/building/GardenLine.h"
#include "tree/gardens/building/Terrain.h"

using namespace engine;

namespace game {

using namespace GardenLine;

void CivGardenToggle::Init() const {
    if (!oldGardenMan) return;
    newGardenPrefab.Make(*oldGardenMan->Parent());
    oldGardenMan->Destroy();
    if (oldGardenMiddle) oldGardenMiddle->Destroy();
}

}   // namespace game
