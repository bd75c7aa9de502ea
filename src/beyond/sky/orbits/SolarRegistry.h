#pragma once

#include "beyond/sky/rules/SkyState.h"
#include "engine/base/Profiler.h"

namespace game {

class ApplyFloatingOrigin;
class LagrangePointOverride;
class OrbitBindings;
class OrbitMotion;
class RotationMotionAboutAxis;
class SolarRegistry;

// One body of the registry: its components, which are looked up once, and the positions that a frame's passes work out.
class SolarGardenObject final : public engine::Mortal {
public:
    // The bits of what is seen of a body.
    static constexpr int Visible_Model_Full = 1, Visible_Model_LODMid = 2, Visible_Model_LODLow = 4,
                         Visible_Brackets_Full = 8, Visible_Trails_Full = 16;
    static constexpr int FullyVisible = Visible_Model_Full | Visible_Brackets_Full | Visible_Trails_Full;

    explicit SolarGardenObject(engine::SceneObject& body);

    engine::Ref<engine::SceneObject> go;
    std::string cachedName;
    engine::Ref<OrbitBindings> bindings;
    engine::Ref<OrbitMotion> trails;
    engine::Ref<ApplyFloatingOrigin> applyOrigin;   // if set, the body follows no orbit

    const DVector3& GetParentedSolution() const { return parentedSolution; }   // the true position
    DVector3 GetParentedTargetedSolution() const;   // the true position at which the camera aims
    engine::SceneObject* GetReferencePlane() const;

    // --- Called by nobody today

    const engine::Vector3& GetEngineSolution() const { return engineSolution; }
    int GetVisibility() const { return visibilityState; }
    int GetPriorVisibility() const { return lastVisibilityState; }
    bool QueryVisibilityAny(int anyBits) const { return (anyBits & visibilityState) != 0; }
    bool QueryVisibilityAll(int allBits) const { return (allBits & ~visibilityState) == 0; }
    int GetVisibilityAdded() const { return visibilityState & ~lastVisibilityState; }
    int GetVisibilityLost() const { return lastVisibilityState & ~visibilityState; }

private:
    friend class SolarRegistry;
    void UpdateClocks();
    void SolveLocal();
    void SolveParenting();
    void SolveLagrange(SolarRegistry& registry);
    void SolveEnginePosition(const DVector3& floatingOrigin);
    void SolveVisibility();

    engine::Ref<RotationMotionAboutAxis> spin;
    engine::Ref<LagrangePointOverride> lagrange;
    DVector3 localSolution, parentedSolution;
    engine::Vector3 engineSolution{0};
    int visibilityState = 0, lastVisibilityState = -1;
};

// The bodies of a garden, each found by any of its objects, and the passes that move them in each frame. Bodies join
// the registry among their parents; a body must join before those that circle it.
class SolarRegistry {
public:
    virtual ~SolarRegistry() = default;

    static SolarRegistry* Above(const engine::SceneObject& object);
    static void Join(engine::SceneObject& body);

    void RegisterForSGO(engine::SceneObject& body);
    void RegisterAliasForSGO(engine::SceneObject& body, engine::SceneObject& alias);
    void KeepPlaced(ApplyFloatingOrigin& placed);
    bool IsSGORegistered(const engine::SceneObject& object) const { return Find(&object) != nullptr; }

    // The body that an object is a part of; null if there is none.
    SolarGardenObject* ResolveSGO(engine::SceneObject* object, bool bSilent);
    // The object of the body that `object` belongs to, or `object` itself.
    engine::SceneObject& TryResolveAFOTarget(engine::SceneObject& object);
    SolarGardenObject* GetParentSGO(const SolarGardenObject& child);
    std::set<const SolarGardenObject*> PopulateParentSet(const SolarGardenObject& child);   // all that it circles

    std::string DebugGetSGOPath(const SolarGardenObject& body);   // "s_sol > s_earth"
    // The same by the bindings alone, also for bodies that aren't registered: "s_sol -> s_earth".
    static std::string DebugComputeFinalSGOPathString(const engine::SceneObject& body);

    // The two halves of a frame. Between them the floating origin moves to the camera's new position.
    void SolveTruePositions();
    void SolveEnginePositions(const DVector3& floatingOrigin);

    // --- For tests and tools

    void UnregisterSGOForGO(engine::SceneObject& body);
    const std::vector<std::unique_ptr<SolarGardenObject>>& GardenObjects() const { return gardenObjects; }

    // --- Called by nobody today

    bool IsSGOParentOf(const SolarGardenObject& parent, const SolarGardenObject& child) {
        return PopulateParentSet(child).contains(&parent);
    }

protected:
    // Does a step of the frame's work and measures it. Each place that calls this has a label of its own.
    static void Measure(const char* name, auto step) {
        static engine::ProfileLabel label(std::string("GVBG::SolveGardenObjects::") + name);
        engine::ProfileScope scope(label);
        step();
    }

private:
    struct Alias {
        // Tells whether the key is still the same object: addresses are reused.
        engine::Ref<engine::SceneObject> object;
        engine::Ref<SolarGardenObject> entry;
    };
    SolarGardenObject* Find(const engine::SceneObject* object) const;
    SolarGardenObject* FindAbove(engine::SceneObject& object, bool bSilent) const;
    void DropEntries(const std::function<bool(const SolarGardenObject&)>& isGone);

    std::vector<std::unique_ptr<SolarGardenObject>> gardenObjects;
    std::unordered_map<const engine::SceneObject*, Alias> gardenObjectLookups;
    std::vector<engine::Ref<ApplyFloatingOrigin>> placedObjects;
};

}   // namespace game
