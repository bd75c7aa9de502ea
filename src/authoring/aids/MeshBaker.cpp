/*
 * Replaces many small meshes by a few large ones. The scene is searched for marked subtrees, the
 * renderers found are grouped by their first material, and each group is copied into merged meshes
 * in world space while its sources are switched off. `status` keeps what was made and what was
 * switched off, so that the display can change between the two and a bake can be taken back.
 * SetBaked runs these steps in their order, and the markers on the sources tell Unbake which
 * renderers to switch on again.
 */
#include "authoring/aids/MeshBaker.h"

#include "engine/scene/Scene.h"

using namespace engine;

namespace Corvane::Tools {

using namespace Helper;
using namespace Helper::MeshBakerUtil;

namespace {

// Vectors of almost no length become zero, since normalising them would divide by about zero.
Vector3 Direction(const Vector3& vector) { return glm::length(vector) > 1e-5f ? glm::normalize(vector) : Vector3(0); }

// Multiplies the tint into a packed colour, whose red is the lowest byte. The merged renderer
// isn't given the sources' tints, so each vertex has to carry its own.
uint32_t Tinted(uint32_t packed, const Color& tint) {
    auto part = [packed](int shift) { return float(packed >> shift & 255) / 255; };
    return (Color{part(0), part(8), part(16), part(24)} * tint).Packed();
}

void AppendInWorldSpace(Mesh& merged, const MeshRenderer& source) {
    const Matrix& place = source.object().WorldMatrix();
    // The inverse transpose keeps normals upright on their surface under uneven scale: where x is
    // stretched by 2, the x of a normal is halved. This changes their length, so they are
    // normalised again below.
    glm::mat3 turn = glm::transpose(glm::inverse(glm::mat3(place)));
    // Read before the vertices are added: if 100 are there already, the source's corner 3 becomes
    // 103.
    auto first = uint32_t(merged.vertices.size());
    for (Vertex vertex : source.mesh->vertices) {
        vertex.position = place * Vector4(vertex.position, 1);
        vertex.normal = Direction(turn * Direction(vertex.normal));
        vertex.color = Tinted(vertex.color, source.tint);
        merged.Add(vertex);
    }
    // A mirrored mesh would show its inside: its triangles are turned round.
    size_t flip = glm::determinant(place) < 0;
    const std::vector<uint32_t>& corners = source.mesh->indices;
    // Corners a, b, c become a, c, b if `flip` is 1. One or two corners left over at the end are
    // skipped.
    for (size_t i = 0; i + 2 < corners.size(); i += 3)
        merged.AddTriangle(first + corners[i], first + corners[i + 1 + flip], first + corners[i + 2 - flip]);
}

void Discard(SceneObject& object) {
    object.SetActive(false);   // a bake in this frame must not find it
    object.Destroy();
}

// Destroyed children may still be in the list and count as gone, so Unbake can discard a holder
// right after its meshes. No children at all also means empty.
bool IsEmptied(const SceneObject& holder) { return std::ranges::all_of(holder.Children(), &SceneObject::IsDestroyed); }

void SetEnabled(const Sources& renderers, bool isEnabled) {
    for (const Ref<MeshRenderer>& renderer : renderers) {
        if (renderer) renderer->SetEnabled(isEnabled);
    }
}

}   // namespace

// -- The steps

bool MeshBakerUtil::HasBake(const SceneObject& object) {
    const auto* mark = object.Get<BakeMeshSubtree>();
    return object.IsActiveInScene() && mark && mark->bakeMesh;
}

// An object without an active renderer is passed over silently, while a missing mesh or one of
// several parts is logged. Only one part will do, because the grouping looks at the first material
// alone.
bool MeshBakerUtil::CouldBake(const SceneObject& object) {
    const auto* renderer = object.Get<MeshRenderer>();
    if (!renderer || !renderer->IsActive()) return false;
    if (!renderer->mesh) LogWarning("MeshBaker: GO with meshfilter but null mesh found: {}", object.name);
    else if (renderer->mesh->PartCount() == 1) return true;
    else LogWarning("warning: can't bake meshes of {} parts! :{}", renderer->mesh->PartCount(), object.name);
    return false;
}

// Once an object is marked, everything active below it is a candidate, even a child whose own mark
// says no. Below an unmarked object the search goes on for marks further down. An inactive child
// is left out with its whole subtree.
void MeshBakerUtil::EnumerateBakeable(MeshBakerInfo& info, SceneObject& object, bool bakeChildren) {
    bool isCandidate = bakeChildren || HasBake(object);
    if (isCandidate && CouldBake(object)) {
        MeshRenderer& renderer = *object.Get<MeshRenderer>();
        // Renderers without a material share the group under null.
        info.meshesByMaterial[renderer.materials.empty() ? nullptr : renderer.materials.front()].push_back(renderer);
        ++info.meshCount;
    }
    for (const auto& child : object.Children()) {
        if (child->IsActive()) EnumerateBakeable(info, *child, isCandidate);
    }
}

std::vector<std::shared_ptr<Mesh>> MeshBakerUtil::MergeMeshes(int flags, const Sources& sources, Sources& switchedOff) {
    const size_t limit = flags & Flag_RestrictMeshSize ? 32767 : 65535;
    std::vector meshes{std::make_shared<Mesh>()};
    for (const Ref<MeshRenderer>& source : sources) {
        if (abortBake) {
            LogInfo("MeshBaker: Aborted by User.");
            meshes.pop_back();
            break;
        }
        source->SetEnabled(false);
        switchedOff.push_back(source);
        size_t count = source->mesh->vertices.size(), buffered = meshes.back()->vertices.size();
        if (count > limit) LogWarning("MeshBaker: a single Mesh has > MaxVertices vertices: {}", source->object().name);
        // A new mesh begins as soon as the limit would be reached: with 65,535, a source of 5,535
        // vertices no longer joins 60,000. An empty mesh takes any source, so one above the limit
        // gets a mesh of its own instead of leaving an empty one behind.
        if (buffered > 0 && buffered + count >= limit) meshes.push_back(std::make_shared<Mesh>());
        AppendInWorldSpace(*meshes.back(), *source);
    }
    for (const auto& mesh : meshes) mesh->MarkChanged();
    if (flags & Flag_CombineUV2) LogInfo("WARN: running at runtime, can't unwrap UV2 for Lightmapping!");
    return meshes;
}

// -- The manager

void MeshBakerManager::OnStart() {
    if (!ShouldBakeAtRuntime()) return;
    LogInfo("MeshBakerManager: BAKING SCENE AT RUNTIME: '{}'", world().Active().Name());
    SetBaked(true);
}

void MeshBakerManager::SetBaked(bool bake, bool force) {
    if (bake == IsBaked() && !force)
        return LogInfo("MeshBakerManager: NOTE: Bake status unchanged: {}, to force a rebake, unbake then bake!",
                       bake ? "True" : "False");
    // Comes before the search, because it switches the old sources on and discards the merged
    // objects. It also runs for a forced unbake when nothing is baked.
    if (!bake || IsBaked()) Unbake();
    if (!bake) return;
    LogInfo("MeshBakerManager: baking begun, scene={}", scene().Name());
    // An abort of an earlier bake would otherwise end this one at once.
    abortBake = false;
    EnumBakeables();
    MergeBakeables();
    // Also set if nothing was found to merge, so that a further unforced bake counts as unchanged.
    status.isBaked = status.isShowingBaked = true;
    LogInfo("Baking completed.");
}

void MeshBakerManager::EnumBakeables() {
    // Sources left from the last search would be merged twice.
    info = {};
    for (const auto& root : scene().Objects()) EnumerateBakeable(info, *root, false);
    LogInfo("kept bakeables = {}", info.meshCount);
}

void MeshBakerManager::MergeBakeables() {
    if (info.meshCount == 0) return;
    if (!status.bakedFolders) {
        // The folder stays at the world's origin, from which the vertices are measured.
        status.bakedFolders = scene().Add("All Baked Folders");
        status.bakedFolders->SetParent(&object(), Place::Keep);
    }
    status.bakedFlags = (restrictMeshSize ? Flag_RestrictMeshSize : 0) | (generateLightMapUVS ? Flag_CombineUV2 : 0);
    for (const auto& [material, sources] : info.meshesByMaterial) {
        // MergeMeshes looks at the same flag before each source; here it keeps the remaining
        // materials from being started.
        if (abortBake) return LogInfo("bake aborted. escaping material loop.");
        MergeGroup(material, sources);
    }
    if (makeStatic) LogInfo("MeshBakerManager: objects can't be marked static at run time");
}

void MeshBakerManager::MergeGroup(const std::shared_ptr<Material>& material, const Sources& sources) {
    std::string name = material ? material->name : "null";
    // Marked before the merge, so that Unbake finds the whole group even if an abort cuts it
    // short.
    for (const Ref<MeshRenderer>& source : sources) source->object().Add<BakedMarker>();
    std::vector<std::shared_ptr<Mesh>> meshes = MergeMeshes(status.bakedFlags, sources, status.bakedRenderers);
    SceneObject& holder = status.bakedFolders->AddChild("All Meshes for " + name);
    status.bakedExtras.push_back(holder);
    for (size_t i = 0; i < meshes.size(); ++i) {
        SceneObject& merged = holder.AddChild(fmt::format("{}_mesh {} of {}", name, i + 1, meshes.size()));
        status.bakedResults.push_back(merged.Add<MeshRenderer>([&](MeshRenderer& renderer) {
            renderer.mesh = meshes[i];
            if (material) renderer.materials = {material};
        }));
    }
}

void MeshBakerManager::SetShowBaked(bool show) {
    // Stores the new state and compares it with the old one in a single step. Sources and merged
    // meshes then get opposite states, so that they don't show in the same place together.
    if (std::exchange(status.isShowingBaked, show) == show) return LogWarning("SetShowBaked: no change");
    Tools::SetEnabled(status.bakedRenderers, !show);
    Tools::SetEnabled(status.bakedResults, show);
    LogInfo("SetShowBaked: affected {} baked and {} merged", status.bakedRenderers.size(), status.bakedResults.size());
}

// Objects that somebody has put below a holder since the bake stay, and so does the holder.
void MeshBakerManager::Unbake() {
    LogInfo("MeshBakerManager: Unbaking scene: {}", scene().Name());
    int found = 0;
    for (const auto& root : scene().Objects()) {
        // Inactive objects are searched too, since a source may have been deactivated after the
        // bake. The marker goes as well, or the next bake would add a second one.
        for (BakedMarker* marker : root->GetAllInChildren<BakedMarker>(Inactive::Include)) {
            if (auto* renderer = marker->Get<MeshRenderer>()) renderer->SetEnabled(true);
            Destroy(*marker);
            ++found;
        }
    }
    LogInfo("Found {} baked object(s).", found);
    // The order runs from the inside out: merged objects, then their holders, then the folder.
    // Each check for emptiness relies on the level below being discarded already.
    for (const Ref<MeshRenderer>& merged : status.bakedResults) {
        if (merged) Discard(merged->object());
    }
    for (const Ref<SceneObject>& holder : status.bakedExtras) {
        if (holder && IsEmptied(*holder)) Discard(*holder);
        else if (holder)
            LogWarning("ExtraGO not empty, was it modified after the bake?(not deleted): {}", holder->name);
    }
    SceneObject* folder = status.bakedFolders.Get();
    if (folder && IsEmptied(*folder)) Discard(*folder);
    else if (folder) LogWarning("bake: folder not empty!: {}, count={}", folder->name, folder->Children().size());
    // Empties the lists and clears isBaked; only the two named fields survive.
    status = {.isShowingBaked = status.isShowingBaked, .bakedFlags = status.bakedFlags};
    LogInfo("Done unbaking.");
}

}   // namespace Corvane::Tools
