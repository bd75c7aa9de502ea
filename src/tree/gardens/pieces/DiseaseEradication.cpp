/*
 * A germ is picked at random, grows, is aimed at, dissolves under laser fire and is followed by
 * another after a pause. OnEnable builds the parts once and starts the cycle; OnFrame then
 * advances the time within a phase, and EndPhase chooses the next phase. OnAfterFrame places the
 * crosshair, the lasers and the sparks around the germ that `current` points to. The cycle runs on
 * real time, not on scaled game time. OnDisable clears `current`, which stops both frame methods,
 * and puts scales, positions and material values back.
 */
#include "tree/gardens/pieces/DiseaseEradication.h"

#include "engine/base/Log.h"
#include "engine/base/RandomBetween.h"
#include "engine/base/RandomPlaces.h"
#include "engine/figures/Figure.h"
#include "engine/motion/Curve.h"
#include "engine/motion/Turns.h"
#include "engine/render/Camera.h"
#include "engine/render/Particles.h"
#include "presentation/effects/FrameTime.h"
#include "presentation/effects/materials/Dissolve.h"
#include "presentation/effects/motion/Billboards.h"
#include "tree/gardens/pieces/PieceParts.h"

using namespace engine;

namespace game {

namespace {

const PropertyId POWER("_DissolvePower");

}   // namespace

// -- Setting up

void DiseaseEradicationController::FindParts() {
    if (!crossHairs) crossHairs = object().FindDescendant("crossHairs");
    // The crosshair's parent is moved onto the germ later. If that parent is this object, it is
    // not taken, as the whole show would move with it.
    if (!crosshairBillboard && crossHairs && crossHairs->Parent() != &object())
        crosshairBillboard = crossHairs->Parent();
    if (crossHairs) crosshairScale = crossHairs->Scale();
    if (crosshairBillboard) billboardPosition = crosshairBillboard->Position();
    // Diseases that were set beforehand are kept. Otherwise each direct child with a renderer
    // counts as one, except the branch that holds the crosshair.
    if (!diseases.empty()) return;
    for (const auto& child : object().Children()) {
        bool isCrosshair = crossHairs && crossHairs->IsChildOf(*child);
        if (!isCrosshair && child->GetInChildren<Renderer>(Inactive::Include)) diseases.emplace_back(*child);
    }
}

void DiseaseEradicationController::Initialize() {
    FindParts();
    for (const Ref<SceneObject>& disease : diseases) {
        if (!disease) continue;
        Cell& cell = cells.emplace_back(Cell{disease, disease->Scale(), {}, {}});
        for (MeshRenderer* renderer : disease->GetAllInChildren<MeshRenderer>(Inactive::Include)) {
            cell.renderers.emplace_back(renderer);
            // Only surfaces whose material can dissolve get the dissolve value, while `renderers`
            // keeps all meshes for measuring the germ.
            if (DissolveController::UsesNoiseDissolve(renderer->SharedMaterial().get()))
                cell.surfaces.emplace_back(renderer);
        }
        if (cell.surfaces.empty()) LogWarning("Disease cell needs a material that dissolves: {}", disease->name);
        disease->SetActive(false);
    }
    if (cells.empty()) LogWarning("Disease eradication needs disease objects and its effect material.");
    // The effects come after FindParts, so that their root is not taken for a disease, and before
    // HideEffects, which uses the lasers and both particle systems without checking them.
    CreateEffects();
    HideEffects(true);
}

void DiseaseEradicationController::CreateEffects() {
    effectsRoot = object().AddChild("Disease eradication effects");
    for (size_t index = 0; index < MOST_LASERS; ++index) {
        lasers[index].line = effectsRoot->AddChild(fmt::format("Yellow laser {}", index + 1)).Add<LineRenderer>();
        // Each line needs its two points from the start, because DrawLasers only moves points 0
        // and 1.
        lasers[index].line->SetPoints({{.color = laserColor}, {.color = laserColor}});
        lasers[index].line->SetLook({.light = 1.6f, .additive = 0.6f});
    }
    auto addByHand = [this](const char* name) -> ParticleSystem& {
        return effectsRoot->AddChild(name).Add<ParticleSystem>([](ParticleSystem& system) {
            // Particles are added by hand in DrawLasers and EmitSparks, so the systems emit none
            // themselves. They use real time like the phases do.
            system.rate = 0;
            system.playsAtOnce = false;
            system.usesRealTime = true;
        });
    };
    impactFlares = addByHand("Laser impact flares");
    sparks = addByHand("White dissolve particles");
    sparks->color = {{0, WHITE}, {1, WHITE.WithAlpha(0)}};
}

void DiseaseEradicationController::OnEnable() {
    if (!effectsRoot) Initialize();
    if (!cells.empty()) BeginCycle();
}

void DiseaseEradicationController::OnDisable() {
    HideEffects(true);
    for (const Cell& cell : cells) {
        if (!cell.root) continue;
        cell.root->SetScale(cell.scale);
        cell.root->SetActive(false);
        // Removing the override, instead of setting it to 0, lets the material's own value count
        // again.
        for (const Ref<MeshRenderer>& surface : cell.surfaces) surface->overrides.Remove(POWER);
    }
    if (crossHairs) crossHairs->SetScale(crosshairScale);
    if (crosshairBillboard) crosshairBillboard->SetPosition(billboardPosition);
    current = nullptr;
}

// -- The cycle

void DiseaseEradicationController::BeginCycle() {
    HideEffects(true);
    current = &engine::random().Pick(cells);
    if (!current->root) return;
    // Size and dissolve value are reset before the germ is shown, since its last turn may have
    // left it at full size and fully dissolved.
    current->root->SetScale(0);
    SetDissolve(0);
    current->root->SetActive(true);
    Enter(Phase::Growing, growSeconds);
}

void DiseaseEradicationController::Enter(Phase next, float seconds) {
    phase = next;
    elapsed = 0;
    // The lower limit keeps OnFrame from dividing by zero. A phase of 0 seconds thus ends at the
    // next frame that lasts at least a millisecond.
    duration = std::max(seconds, 0.001f);
}

void DiseaseEradicationController::OnFrame() {
    if (!current || !current->root) return;
    elapsed += FrameTime::Real();
    float t = std::min(elapsed / duration, 1.f), crosshair = 1;
    if (phase == Phase::Growing) current->root->SetScale(current->scale * Smooth(t));
    if (phase == Phase::CrosshairGrowing) crosshair = Smooth(t);
    if (phase == Phase::Firing) {
        SetDissolve(t);
        // The crosshair closes in the last 0.1 seconds: if firing takes 2 seconds, the ratio is
        // 0.5 at 1.95. For a shorter firing the shrinking takes the whole time.
        crosshair = Smooth((duration - elapsed) / std::min(0.1f, duration));
    }
    if (crossHairs) crossHairs->SetScale(crosshairScale * crosshair);
    // The comparison is exact on purpose: std::min returns the 1 itself once the time is up.
    if (t == 1) EndPhase();
}

void DiseaseEradicationController::EndPhase() {
    switch (phase) {
        case Phase::Growing: return Enter(Phase::BeforeCrosshair, beforeCrosshairSeconds);
        case Phase::BeforeCrosshair:
            // OnFrame has just set the full scale, so it goes back to 0 before the crosshair is
            // shown; otherwise it would flash at full size for a frame.
            if (crossHairs) crossHairs->SetScale(0), crossHairs->SetActive(true);
            return Enter(Phase::CrosshairGrowing, crosshairGrowSeconds);
        case Phase::CrosshairGrowing: return Enter(Phase::BeforeLaser, beforeLaserSeconds);
        case Phase::BeforeLaser: return StartFiring();
        case Phase::Cooldown: return BeginCycle();
        case Phase::Firing: break;
    }
    // Only Firing gets here. The germ is gone, but sparks that still fly may fade out during the
    // pause.
    current->root->SetActive(false);
    HideEffects(false);
    Vector2 pause = glm::max(repeatDelaySeconds, 0.01f);
    // The two limits may come in either order: (3, 1) also gives a pause between 1 and 3 seconds.
    Enter(Phase::Cooldown, RandomBetween(std::min(pause.x, pause.y), std::max(pause.x, pause.y)));
}

void DiseaseEradicationController::StartFiring() {
    // DrawLasers takes this many entries from `lasers`, so the count must not exceed MOST_LASERS.
    // The aim is drawn once for each firing, which keeps the beams from jumping between frames.
    laserCount = size_t(engine::random().Range(1, int(MOST_LASERS) + 1));
    for (Laser& laser : lasers) {
        laser.viewportX = RandomBetween(0.05, 0.95);
        laser.hitOffset = RandomInBall() * 0.3f;
    }
    emitRemainder = 0;
    Enter(Phase::Firing, firingDurationSeconds);
}

void DiseaseEradicationController::SetDissolve(float gone) const {
    for (const Ref<MeshRenderer>& surface : current->surfaces) {
        // The value is set on the renderer and not in the material, because several germs may
        // share one material.
        if (surface) surface->overrides.Set(POWER, gone);
    }
}

void DiseaseEradicationController::HideEffects(bool clearsSparks) {
    if (crossHairs) crossHairs->SetActive(false);
    for (const Laser& laser : lasers) laser.line->SetEnabled(false);
    impactFlares->Clear();
    if (clearsSparks) sparks->Clear();
}

// -- Lasers and sparks

void DiseaseEradicationController::OnAfterFrame() {
    if (!current || !current->root || phase == Phase::Cooldown) return;
    BoundingBox bounds;
    // The factor 0.58 is about 1 divided by the root of 3: in a sphere of radius 1, a cube with
    // half sides of 0.58 just touches the surface with its corners.
    for (const Ref<MeshRenderer>& renderer : current->renderers) {
        // A renderer only knows the sphere around its figure; this is the box within that sphere.
        if (renderer && renderer->IsEnabled())
            bounds.Include(Vector3(renderer->Extent()), renderer->Extent().w * 0.58f);
    }
    // Without an enabled renderer the germ shrinks to a point at its own position, and `size`
    // below falls back to 0.01.
    if (bounds.IsEmpty()) bounds.Include(current->root->WorldPosition());
    if (crosshairBillboard) crosshairBillboard->SetWorldPosition(bounds.Center());
    if (phase != Phase::Firing) return;
    float size = std::max(bounds.Diagonal() / 2, 0.01f);
    DrawLasers(bounds, size);
    EmitSparks(bounds, size);
}

void DiseaseEradicationController::DrawLasers(const BoundingBox& bounds, float size) {
    const Camera* camera = Camera::Main();
    // Beams and flares fade in the second half of the firing: if it takes 2 seconds, the curve
    // gets 0 at 1 second, 0.5 at 1.5 and 1 at the end.
    float strength = size * (1 - Smooth(2 * elapsed / duration - 1));
    Vector3 toCamera = camera ? DirectionOf(camera->object().WorldPosition() - bounds.Center()) : -Z_AXIS;
    Matrix toLocal = glm::inverse(effectsRoot->WorldMatrix());
    impactFlares->Clear();
    for (const Laser& laser : std::span(lasers).first(laserCount)) {
        // The factor 1.05 puts the hit slightly outside the germ on the side facing the camera,
        // and hitOffset spreads the hits of several lasers.
        Vector3 hit = bounds.Center() + bounds.Size() / 2.f * (toCamera * 1.05f + laser.hitOffset);
        Vector3 start = hit + Y_AXIS * size * 10.f;
        // If the hit lies beyond the near plane, the beam starts at the same depth, a fifth of the
        // picture's height outside the picture. Otherwise it starts ten sizes straight above the
        // hit.
        if (float depth = camera ? camera->WorldToScreen(hit).z : 0; camera && depth > camera->near)
            start = camera->ScreenToWorld({camera->PictureSize() * Vector2(laser.viewportX, 1.2f), depth});
        laser.line->SetEnabled(true);
        laser.line->SetPoint(0, Vector3(toLocal * Vector4(start, 1)));
        laser.line->SetPoint(1, Vector3(toLocal * Vector4(hit, 1)));
        // Line points and width are in the space of effectsRoot, so the width is scaled along:
        // under a root twice as large it is halved. The particles below take world positions.
        laser.line->SetWidth(strength * laserWidth * glm::length(Vector3(toLocal[0])));
        // The long lifetime keeps a flare from running out by itself; the flares are cleared and
        // placed anew each frame. Each hit gets a yellow one and a white core of 35 percent its
        // size.
        Particle flare{.position = hit + toCamera * size * 0.02f, .color = {1, 0.8f, 0.15f, 0.85f}, .lifetime = 1000};
        flare.size = strength * impactFlareSize;
        impactFlares->Particles().push_back(flare);
        flare.color = WHITE;
        flare.size *= 0.35f;
        impactFlares->Particles().push_back(flare);
    }
}

void DiseaseEradicationController::EmitSparks(const BoundingBox& bounds, float size) {
    constexpr int MOST_IN_A_FRAME = 8;
    constexpr size_t MOST_ALIVE = 96;
    emitRemainder += FrameTime::Real() * particlesPerSecond;
    int due = int(emitRemainder);
    // The fraction is kept for the next frame: at 40 sparks a second and frames of 0.016 seconds,
    // the first gives 0.64 and no spark, the second 1.28 and one. Whole sparks above the limits
    // are dropped, so a long frame causes no burst later.
    emitRemainder -= float(due);
    for (int left = std::min(due, MOST_IN_A_FRAME); left > 0 && sparks->Particles().size() < MOST_ALIVE; --left) {
        Vector3 way = DirectionOf(RandomInBall());
        sparks->Particles().push_back({.position = bounds.Center() + bounds.Size() / 2.f * way * RandomBetween(0, 1),
                                       .velocity = way * size * RandomBetween(0.3, 0.7),
                                       .color = WHITE,
                                       .size = size * particleSize * RandomBetween(0.6, 1.2),
                                       .lifetime = RandomBetween(0.4, 0.8)});
    }
}

static const RegisterPiece clinic("clinic",
                                  {"garden/petri_dish", "garden/germ_round", "garden/germ_long",
                                   "model/primordial_soup/bacteriophageTree", "garden/crosshair"},
                                  [](SceneObject& clinic) {
                                      AddSized(clinic, "garden/petri_dish");
                                      // The dish stays outside of `show`, because the controller
                                      // would take it for a disease there.
                                      SceneObject& show = clinic.AddChild("show");
                                      // The keyword is set on a copy, so other figures with this
                                      // material do not change.
                                      auto dissolving = Material::Find("figure")->Copy();
                                      dissolving->SetKeyword("DISSOLVE", true);
                                      for (const char* germ : {"garden/germ_round", "garden/germ_long",
                                                               "model/primordial_soup/bacteriophageTree"}) {
                                          SceneObject& disease = AddSized(show, germ, 0.6f, {0, 0.25f, 0});
                                          for (MeshRenderer* mesh :
                                               disease.GetAllInChildren<MeshRenderer>(Inactive::Include))
                                              mesh->materials = {dissolving};
                                      }
                                      SceneObject& billboard = show.AddChild("billboard");
                                      billboard.Add<Billboard>();
                                      AddSized(billboard, "garden/crosshair", 0.95f).name = "crossHairs";
                                      // The controller comes last, as it looks for the germs and
                                      // for the name "crossHairs" among the children it finds.
                                      show.Add<DiseaseEradicationController>();
                                  });

}   // namespace game
