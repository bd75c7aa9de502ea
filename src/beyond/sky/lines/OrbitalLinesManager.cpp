#include "beyond/sky/lines/OrbitalLinesManager.h"

#include "beyond/sky/garden/GameViewBeyondGarden.h"
#include "beyond/sky/lines/BeyondLineOrbit.h"
#include "beyond/sky/orbits/OrbitBindings.h"
#include "beyond/sky/orbits/OrbitMotion.h"
#include "beyond/sky/orbits/SolarHierarchy.h"
#include "engine/base/Log.h"
#include "items/ItemLiterals.h"
#include "tree/camera/CameraHandlerTarget.h"
#include "tree/gardens/life/GardenObject.h"

using namespace engine;

namespace game {

void OrbitalLinesManager::LoadSolar() {
    hierarchy = SolarHierarchy::GetSolarHeirarchy();
    if (!hierarchy) return LogError("solar heirachy not found for solar: 'sol'!");
    for (const auto& entry : hierarchy->GetAllRuntimeEntries()) {
        const SceneObject* body = OrbitBindings::LookupNamedSolarTransform(entry->thisId);
        auto* motion = body ? body->Get<OrbitMotion>() : nullptr;
        if (motion && motion->Trail()) lines[entry.get()] = motion->Trail();
    }
}

void OrbitalLinesManager::OnFrame() {
    if (std::exchange(bFirstUpdate, false)) LoadSolar();
    if (!hierarchy) return;
    double distance = GameViewBeyondGarden::CameraRadius();
    bool hasMoved = std::abs(distance - lastDistance) > 1e-4, bDefault = false;
    if (currentHandler != CameraHandlerTarget::lastTarget || !activeSRE) {
        currentHandler = CameraHandlerTarget::lastTarget;
        auto* body = currentHandler ? currentHandler->Get<GardenObject>() : nullptr;
        activeSRE = body && body->item ? hierarchy->GetEntry(body->item->type, true) : nullptr;
        if (!activeSRE) activeSRE = hierarchy->GetEntry(hierarchy->defaultObjectId, true);
        bDefault = !body;
    } else if (!distanceBased || !hasMoved) {
        return;
    }
    lastDistance = distance;
    if (activeSRE) OnSRE(*activeSRE, bDefault);
    else if (distanceBased && hasMoved) LogError("OrbitalLinesManager: null activeSRE!");
}

void OrbitalLinesManager::OnSRE(const SolarRuntimeEntry& entry, bool bDefault) {
    constexpr double AMONG_THE_STARS = 1e9;
    bool isNear = lastDistance < AMONG_THE_STARS, isSol = entry.thisId == "s_sol"_id;
    bool showsAll = isNear && !isSol && IsViewDistance(solarDistance, solarGreater);
    for (auto& [owner, line] : lines) {
        if (line) line->SetLineActive(showsAll);
    }
    if (!isNear || (bDefault && !showLinesOnDefaultSelection)) return;
    SetLineVisible(entry, lastDistance > currentDistanceMin && lastDistance <= currentDistanceMax);
    for (const SolarRuntimeEntry* child : entry.childEntries)
        SetLineVisible(*child, isSol || IsViewDistance(childDistance, childGreater));
}

void OrbitalLinesManager::SetLineVisible(const SolarRuntimeEntry& entry, bool isVisible) {
    auto found = lines.find(&entry);
    if (found != lines.end() && found->second) found->second->SetLineActive(isVisible);
}

}   // namespace game
