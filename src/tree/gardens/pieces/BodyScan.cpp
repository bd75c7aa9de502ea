/*
 * After each frame the beam's origin, direction and length are worked out from two scene objects
 * and written into the second material slot of the target meshes. UpdateScan keeps one
 * OverlayBinding for each mesh that can show the beam. A binding saves the slot's values when it
 * is made and puts them back when it is destroyed, so dropping it is enough to undo the scan. The
 * booth at the end gets a mesh that GiveOverlay has prepared for this.
 */
#include "tree/gardens/pieces/BodyScan.h"

#include "engine/motion/Turns.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"
#include "presentation/effects/motion/Movers.h"
#include "tree/gardens/pieces/PieceParts.h"

using namespace engine;

namespace game {

namespace {

const PropertyId ORIGIN("_ScanOrigin"), DIRECTION("_ScanDirection"), LENGTH("_ScanLength");

// The overlay of a renderer; null if it has none that can show a scan.
const Material* OverlayOf(const Ref<MeshRenderer>& renderer) {
    if (!renderer || renderer->materials.size() <= BodyScanController::OverlaySlot) return nullptr;
    const Material* overlay = renderer->materials[BodyScanController::OverlaySlot].get();
    bool knowsScans = overlay && overlay->properties.Has(ORIGIN) && overlay->properties.Has(DIRECTION) &&
                      overlay->properties.Has(LENGTH);
    return knowsScans ? overlay : nullptr;
}

}   // namespace

BodyScanController::OverlayBinding::OverlayBinding(MeshRenderer& renderer)
    : target(renderer), material(OverlayOf(renderer)), previous(renderer.slotOverrides[OverlaySlot]) {}

BodyScanController::OverlayBinding::~OverlayBinding() {
    if (!target) return;
    // Empty old values mean that the slot had no overrides, so its entry is removed instead of
    // being left behind empty.
    if (previous.IsEmpty()) target->slotOverrides.erase(OverlaySlot);
    else target->slotOverrides[OverlaySlot] = previous;
}

// The beam must not have length zero, because it is normalized here; UpdateScan sees to that.
// Values equal to the last ones are not written again. A beam of (0, 0.48, 0) gives the direction
// (0, 1, 0) and the length 0.48.
void BodyScanController::OverlayBinding::Apply(Vector3 origin, Vector3 beam) {
    if (std::exchange(applied, std::pair(origin, beam)) == std::pair(origin, beam)) return;
    Properties& told = target->slotOverrides[OverlaySlot];
    told.Set(ORIGIN, Vector4(origin, 0));
    told.Set(DIRECTION, Vector4(glm::normalize(beam), 0));
    told.Set(LENGTH, glm::length(beam));
}

void BodyScanController::UpdateScan() {
    constexpr float SHORTEST = 0.001f;
    if (!IsActive()) return;
    Vector3 beam = scanStart && scanEnd ? scanEnd->WorldPosition() - scanStart->WorldPosition() : Vector3(0);
    if (glm::length(beam) < SHORTEST) return ReleaseBindings();
    // Old bindings go before new ones are sought: if a mesh got another overlay, its binding first
    // restores the slot, and the loop below saves those values in a fresh one. A target that has
    // become null has no overlay, so it is dropped too.
    std::erase_if(bindings, [this](const auto& binding) {
        return std::ranges::count(targetRenderers, binding->target) == 0 ||
               OverlayOf(binding->target) != binding->material;
    });
    for (const Ref<MeshRenderer>& renderer : targetRenderers) {
        if (!OverlayOf(renderer)) continue;
        auto bound = std::ranges::find(bindings, renderer, &OverlayBinding::target);
        if (bound == bindings.end()) bound = bindings.insert(bound, std::make_unique<OverlayBinding>(*renderer));
        (*bound)->Apply(scanStart->WorldPosition(), beam);
    }
}

// Lets a figure's triangles be drawn a second time, with the overlay.
static MeshRenderer& GiveOverlay(SceneObject& figure) {
    MeshRenderer& renderer = *figure.GetInChildren<MeshRenderer>(Inactive::Include);
    auto twice = std::make_shared<Mesh>();
    twice->vertices = renderer.mesh->vertices;
    twice->stirs = renderer.mesh->stirs;
    // Both passes list the same triangles over one set of vertices: 300 indices become 600, in two
    // parts. This happens in a new mesh, so other users of the old one keep theirs.
    for (int pass = 0; pass < 2; ++pass) {
        twice->indices.insert(twice->indices.end(), renderer.mesh->indices.begin(), renderer.mesh->indices.end());
        twice->EndPart();
    }
    twice->MarkChanged();
    renderer.mesh = twice;
    // The order counts: the scan material must stand at index 1, which is OverlaySlot.
    renderer.materials = {renderer.materials.front(), Material::Find("scan")};
    return renderer;
}

static const RegisterPiece bodyScan("body_scan", {"garden/scanner", "model/humenTree", "garden/scan_ring"},
                                    [](SceneObject& booth) {
                                        AddSized(booth, "garden/scanner");
                                        BodyScanController& scan = booth.Add<BodyScanController>();
                                        scan.targetRenderers = {
                                            GiveOverlay(AddSized(booth, "model/humenTree", 0.8f, {0, 0.07f, 0}))};
                                        scan.scanStart = booth;
                                        scan.scanEnd = booth.AddChild("beam");
                                        scan.scanEnd->SetPosition({0, 0.48f, 0});
                                        AddSized(*scan.scanEnd, "garden/scan_ring", 0.56f);
                                        SinMovement& sweep = scan.scanEnd->Add<SinMovement>();
                                        sweep.range = 0.4f;
                                        sweep.speed = 1.3f;
                                    });

}   // namespace game
