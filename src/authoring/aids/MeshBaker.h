#pragma once

#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"

// Merges what stands still into a few large meshes, a group for each material, and takes that back. No scene uses it.
namespace Corvane::Tools {

// Says that its object, and all below that, may be baked.
struct BakeMeshSubtree final : engine::Component {
    bool bakeMesh = true;
};

namespace Helper {

struct BakedMarker final : engine::Component {};   // on each object whose mesh was merged

// The steps of a bake.
namespace MeshBakerUtil {

constexpr int Flag_CombineUV2 = 1, Flag_RestrictMeshSize = 2;
inline engine::Lasting<bool> abortBake = false;   // ends a bake with the meshes that are finished

using Sources = std::vector<engine::Ref<engine::MeshRenderer>>;

struct MeshBakerInfo {
    int meshCount = 0;
    engine::OrderedMap<std::shared_ptr<engine::Material>, Sources> meshesByMaterial;   // in the order first seen
};

bool HasBake(const engine::SceneObject& object);
bool CouldBake(const engine::SceneObject& object);   // whether the object shows a mesh of one part
void EnumerateBakeable(MeshBakerInfo& info, engine::SceneObject& object, bool bakeChildren);

// Merges the vertices of the sources in the world's space, with their colours and tints. Switches the sources off and
// adds them to `switchedOff`.
std::vector<std::shared_ptr<engine::Mesh>> MergeMeshes(int flags, const Sources& sources, Sources& switchedOff);

}   // namespace MeshBakerUtil

}   // namespace Helper

// Bakes the scene that it stands in.
class MeshBakerManager final : public engine::Component {
public:
    bool autoBakeAtRuntimeIfUnbaked = false;
    // The engine has neither static objects nor light maps: these two only earn a line in the log.
    bool makeStatic = true, generateLightMapUVS = true;
    bool restrictMeshSize = false;   // to 32,767 vertices instead of 65,535

    struct MeshBakerManagerStatus {
        engine::Ref<engine::SceneObject> bakedFolders;
        Helper::MeshBakerUtil::Sources bakedRenderers, bakedResults;
        std::vector<engine::Ref<engine::SceneObject>> bakedExtras;   // a holder for each material
        bool isBaked = false, isShowingBaked = false;
        int bakedFlags = 0;
    } status;
    Helper::MeshBakerUtil::MeshBakerInfo info;

    bool IsBaked() const { return status.isBaked; }
    bool ShouldBakeAtRuntime() const { return autoBakeAtRuntimeIfUnbaked && !IsBaked(); }

    void SetBaked(bool bake, bool force = false);   // a forced bake takes the last one back first
    void SetShowBaked(bool show);                   // the merged meshes, or their sources

    void OnStart() override;

    // --- Called by nobody today

    bool IsShowingBaked() const { return status.isShowingBaked; }

private:
    void EnumBakeables();
    void MergeBakeables();
    void MergeGroup(const std::shared_ptr<engine::Material>& material, const Helper::MeshBakerUtil::Sources& sources);
    void Unbake();
};

}   // namespace Corvane::Tools
