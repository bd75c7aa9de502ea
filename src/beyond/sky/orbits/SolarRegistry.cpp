/*
 * Keeps an entry for each registered body and works out in two halves of a frame where the bodies
 * stand. Lookup rows lead from a body's object, its aliases and objects resolved earlier to the
 * same entry. SolveTruePositions takes a body from its local solution through its parenting to a
 * true position, which a Lagrange override may replace. SolveEnginePositions subtracts the
 * floating origin, moves the reference planes and then brings visibility, tidal lock and trails up
 * to date. The halves must run in this order, since the second reads the true positions of the
 * first.
 */
#include "beyond/sky/orbits/SolarRegistry.h"

#include "beyond/sky/orbits/LagrangePointOverride.h"
#include "beyond/sky/orbits/OrbitBindings.h"
#include "beyond/sky/orbits/OrbitMotion.h"
#include "beyond/sky/orbits/RotationMotionAboutAxis.h"
#include "engine/base/Log.h"
#include "tree/camera/CameraHandlerTarget.h"

using namespace engine;

namespace game {

// -- One body

SolarGardenObject::SolarGardenObject(SceneObject& body)
    : go(body),
      cachedName(body.name),
      bindings(body.Get<OrbitBindings>()),
      trails(body.Get<OrbitMotion>()),
      applyOrigin(body.GetInChildren<ApplyFloatingOrigin>(Inactive::Include)),
      spin(body.Get<RotationMotionAboutAxis>()),
      lagrange(body.Get<LagrangePointOverride>()) {}

DVector3 SolarGardenObject::GetParentedTargetedSolution() const {
    return applyOrigin ? applyOrigin->GetRealSolutionCameraOffset() : parentedSolution;
}

SceneObject* SolarGardenObject::GetReferencePlane() const {
    // Bindings decide alone: if their plane is null, the trails aren't asked.
    if (bindings) return bindings->referencePlane.Get();
    return trails ? trails->ReferencePlane() : nullptr;
}

void SolarGardenObject::UpdateClocks() {
    if (trails) trails->TryUpdateClock();
    if (spin && spin->IsActive()) spin->Spin();
    if (bindings) bindings->UpdateLaplacePlane();
}

void SolarGardenObject::SolveLocal() {
    if (applyOrigin) {
        // This is already a true position, so it skips localSolution, and the parenting and
        // Lagrange steps leave it alone.
        parentedSolution = applyOrigin->truePosition;
    } else if (trails) {
        localSolution = trails->SolvePosition();
    }
}

void SolarGardenObject::SolveParenting() {
    if (!applyOrigin) parentedSolution = bindings ? bindings->TransformChildParenting(localSolution) : localSolution;
}

void SolarGardenObject::SolveLagrange(SolarRegistry& registry) {
    if (!lagrange || !trails || applyOrigin) return;
    // If the override has no point to offer, the position from SolveParenting stays.
    parentedSolution = lagrange->CalculateTargetPoint(registry).value_or(parentedSolution);
}

void SolarGardenObject::SolveEnginePosition(const DVector3& floatingOrigin) {
    if (bindings) bindings->realSolution = parentedSolution;
    // The subtraction is done in doubles and only the difference becomes float. At 100000000001
    // and an origin of 100000000000 the result is 1; as floats the two would be the same number.
    engineSolution = (parentedSolution - floatingOrigin).ToVec3();
    if (SceneObject* plane = GetReferencePlane()) plane->SetPosition(engineSolution);
}

void SolarGardenObject::SolveVisibility() {
    // The exchange stores the new bits and returns the old ones. If 17 is followed by 1, the prior
    // state is 17 and GetVisibilityLost gives 16, the trails.
    if (trails) lastVisibilityState = std::exchange(visibilityState, trails->CalcVisibility());
}

// -- Finding bodies

SolarRegistry* SolarRegistry::Above(const SceneObject& object) {
    return object.GetInParents<SolarRegistry>(Inactive::Include);
}

void SolarRegistry::KeepPlaced(ApplyFloatingOrigin& placed) { placedObjects.push_back(placed); }

void SolarRegistry::Join(SceneObject& body) {
    // A body without a registry among its parents is passed over silently.
    if (SolarRegistry* registry = Above(body)) registry->RegisterForSGO(body);
}

SolarGardenObject* SolarRegistry::Find(const SceneObject* object) const {
    auto found = gardenObjectLookups.find(object);
    // A row counts only while its object lives; a row whose entry was dropped gives null as well.
    // A null object has no row, so callers may pass one.
    return found != gardenObjectLookups.end() && found->second.object ? found->second.entry.Get() : nullptr;
}

void SolarRegistry::RegisterForSGO(SceneObject& body) {
    // An alias counts as registered too, so an object that already leads to another body gets no
    // entry of its own.
    if (IsSGORegistered(body)) return;
    auto entry = std::make_unique<SolarGardenObject>(body);
    gardenObjectLookups[&body] = {body, *entry};   // before its parent is looked up, so that a loop of parents ends
    // The parent is added to gardenObjects before this body is, so the passes reach it first:
    // registering a moon gives sun, planet, moon.
    if (entry->bindings && entry->bindings->parentBindings) RegisterForSGO(entry->bindings->parentBindings->object());
    gardenObjects.push_back(std::move(entry));
}

void SolarRegistry::RegisterAliasForSGO(SceneObject& body, SceneObject& alias) {
    SolarGardenObject* entry = Find(&body);
    if (!entry) return LogError("RegisterAliasForSGO: null go not registered: {}", body.name);
    // An alias that already leads to a body keeps that body.
    if (!IsSGORegistered(alias)) gardenObjectLookups[&alias] = {alias, entry};
}

void SolarRegistry::UnregisterSGOForGO(SceneObject& body) {
    // Any part of the body will do as the argument; the whole entry goes, with its aliases.
    const SolarGardenObject* leaving = ResolveSGO(&body, true);
    if (!leaving) return LogError("GVBG::SGO::UnregisterSGOByGO: no associated SGO!: {}", body.name);
    DropEntries([=](const SolarGardenObject& entry) { return &entry == leaving; });
}

void SolarRegistry::DropEntries(const std::function<bool(const SolarGardenObject&)>& isGone) {
    if (std::erase_if(gardenObjects, [&](const auto& entry) { return isGone(*entry); }) == 0) return;
    // Destroying the entries has cleared the references to them, which is how their rows are
    // recognised. Rows of dead objects go at the same time, but not while no entry is dropped.
    std::erase_if(gardenObjectLookups, [](const auto& row) { return !row.second.entry || !row.second.object; });
}

// Looks for the body among the object's parents. The search ends at the root of an unregistered body.
SolarGardenObject* SolarRegistry::FindAbove(SceneObject& object, bool bSilent) const {
    constexpr int DEEPEST = 8;
    int level = 0;
    for (const SceneObject* part = &object; part; part = part->Parent(), ++level) {
        // Levels 0 to 8 are searched, the object itself being level 0. Going deeper is reported
        // even if bSilent is set.
        if (level > DEEPEST) {
            LogError("PARANOIA EXCEEDED!: {}", object.name);
            return nullptr;
        }
        if (SolarGardenObject* entry = Find(part)) return entry;
        auto* pointer = part->Get<CameraHandlerTargetPointer>();
        // The detour through a camera pointer is taken only if its target is registered; otherwise
        // the climb goes on.
        if (pointer && pointer->referenceTarget && IsSGORegistered(pointer->referenceTarget->object()))
            return Find(&pointer->referenceTarget->object());
        // These components mark a body. Find has just failed for it, and climbing on would assign
        // its parts to the body above.
        if (part->Get<ITruePosition>() || part->Get<CelestialLocation>() || part->Get<OrbitMotion>()) break;
    }
    if (!bSilent) LogError("Found root without finding a valid SGO: {}", object.name);
    return nullptr;
}

SolarGardenObject* SolarRegistry::ResolveSGO(SceneObject* object, bool bSilent) {
    if (!object) {
        if (!bSilent) LogError("ResolveSGO(null)!");
        return nullptr;
    }
    if (SolarGardenObject* known = Find(object)) return known;
    const SceneObject* parent = object->Parent();
    SolarGardenObject* entry = Find(parent);
    // Parent and grandparent are tried before FindAbove and without its stop at a body's
    // components.
    if (!entry && parent) entry = Find(parent->Parent());
    if (!entry) entry = FindAbove(*object, bSilent);
    // The result is kept as a row, so the next call for this object ends at the first Find. A miss
    // isn't kept and is searched for again.
    if (entry) gardenObjectLookups[object] = {object, entry};
    if (!entry && !bSilent) LogError("MISSING sgo for resolve!: {}", object->name);
    return entry;
}

SceneObject& SolarRegistry::TryResolveAFOTarget(SceneObject& object) {
    const SolarGardenObject* entry = ResolveSGO(&object, true);
    // The entry can outlive its object until the next SolveTruePositions, hence the second check.
    return entry && entry->go ? *entry->go : object;
}

SolarGardenObject* SolarRegistry::GetParentSGO(const SolarGardenObject& child) {
    // A body without bindings has no parent, and a null plane passes quietly through ResolveSGO.
    return child.bindings ? ResolveSGO(child.bindings->ParentReferencePlaneIgnoringReferenceSystem(), true) : nullptr;
}

// Climbs from parent to parent until there is none or one is met again, which ends a loop of
// parents. For a moon the set holds its planet and the sun.
std::set<const SolarGardenObject*> SolarRegistry::PopulateParentSet(const SolarGardenObject& child) {
    std::set<const SolarGardenObject*> parents;
    const SolarGardenObject* above = GetParentSGO(child);
    while (above && parents.insert(above).second) above = GetParentSGO(*above);
    return parents;
}

std::string SolarRegistry::DebugGetSGOPath(const SolarGardenObject& body) {
    const SolarGardenObject* above = GetParentSGO(body);
    // The recursion writes the parents first, so the outermost body opens the path.
    return (above ? DebugGetSGOPath(*above) + " > " : "") + body.cachedName;
}

std::string SolarRegistry::DebugComputeFinalSGOPathString(const SceneObject& body) {
    auto* bindings = body.Get<OrbitBindings>();
    const OrbitBindings* parent = bindings ? bindings->parentBindings.Get() : nullptr;
    return (parent ? DebugComputeFinalSGOPathString(parent->object()) + " -> " : "") + body.name;
}

// -- The passes of a frame. Each is done for all bodies before the next begins.

void SolarRegistry::SolveTruePositions() {
    // Bodies whose objects are gone leave first, so that no later pass works on them.
    Measure("SyncSGOList", [this] { DropEntries([](const SolarGardenObject& entry) { return !entry.go; }); });
    Measure("LoopLocal", [this] {
        for (auto& entry : gardenObjects) {
            // A body's clock moves on before its position is solved, so the position belongs to
            // this frame.
            entry->UpdateClocks();
            entry->SolveLocal();
        }
    });
    Measure("LoopParents", [this] {
        for (auto& entry : gardenObjects) entry->SolveParenting();
    });
    // This comes after all parenting, because it overwrites parentedSolution and falls back on it.
    Measure("LoopLagrange", [this] {
        for (auto& entry : gardenObjects) entry->SolveLagrange(*this);
    });
}

void SolarRegistry::SolveEnginePositions(const DVector3& floatingOrigin) {
    Measure("LoopRealSolution", [&] {
        for (auto& entry : gardenObjects) entry->SolveEnginePosition(floatingOrigin);
    });
    Measure("LoopSolveEngine", [&] {
        // Destroyed objects leave the list here, before the loop below dereferences what remains.
        std::erase_if(placedObjects, [](const Ref<ApplyFloatingOrigin>& placed) { return !placed; });
        for (const Ref<ApplyFloatingOrigin>& placed : placedObjects) placed->Place(floatingOrigin);
    });
    Measure("LoopSolveVisibility", [this] {
        for (auto& entry : gardenObjects) entry->SolveVisibility();
    });
    Measure("LoopSolveTrails", [this] {
        for (auto& entry : gardenObjects) {
            if (entry->spin && entry->spin->IsActive()) {
                // The tidal lock reads world positions, so it waits until the planes and the
                // placed objects have been moved; it then overrides the rotation that Spin wrote
                // in the first half.
                entry->spin->TryTidalLockFix();
                entry->spin->DoDrawGizmos();
            }
            if (entry->trails) entry->trails->UpdateTrails();
        }
    });
}

}   // namespace game
