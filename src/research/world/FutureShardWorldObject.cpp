/*
 * Builds a shard's pair of crystals and grows them from small and dark, through a bright peak, to
 * full size. Their look has two sources. While `materialization` is empty, ApplyPalette derives it
 * from what SetState stored; while it holds a value, SetMaterializationProgress derives it from
 * that progress. A growth starts in BeginMaterialization and ends in CompleteMaterialization or
 * CancelMaterialization, and its steps come from a caller or from the tween of
 * PlayMaterialization.
 */
#include "research/world/FutureShardWorldObject.h"

#include "engine/render/Mesh.h"
#include "presentation/audio/AudioController.h"
#include "presentation/effects/light/RimSparks.h"
#include "prestige/engine/EngineLook.h"
#include "research/rules/PredictionMatrixPalette.h"

using namespace engine;

namespace game {

using Shard = FutureShardWorldObject;

namespace {

constexpr const char *LOCKED = "shard locked", *INACTIVE = "shard inactive", *ACTIVE = "shard active";

// Five flat faces above its waist, and five below.
std::shared_ptr<const Mesh> MakeCrystal() {
    constexpr int SIDES = 5;
    constexpr float WAIST = 0.24f;
    // Corners lie 72 degrees apart, the first at 0.35 * 72 = 25.2 degrees. Corner 5 falls on
    // corner 0 again, which closes the ring.
    auto corner = [](int side) {
        float angle = (float(side) + 0.35f) * 2 * std::numbers::pi_v<float> / SIDES;
        return Vector3(std::cos(angle) * WAIST, 0.12f, std::sin(angle) * WAIST);
    };
    auto mesh = std::make_shared<Mesh>();
    // Corners aren't shared between faces: each face adds three vertices with its own normal,
    // which keeps it flat under light. Ten faces make 30 vertices.
    auto addFace = [&](Vector3 a, Vector3 b, Vector3 c) {
        Vector3 normal = glm::normalize(glm::cross(b - a, c - a));
        uint32_t first = mesh->Add({a, normal});
        mesh->Add({b, normal});
        mesh->Add({c, normal});
        mesh->AddTriangle(first, first + 1, first + 2);
    };
    for (int side = 0; side < SIDES; ++side) {
        addFace({0, 0.55f, 0}, corner(side + 1), corner(side));
        // The waist corners come in the opposite order to the upper face, so that the cross
        // product points outwards here too.
        addFace({0, -0.55f, 0}, corner(side), corner(side + 1));
    }
    mesh->Paint([](const Vertex&) { return Color::Hex(0x4a5c74); });   // the engine's light is strong
    mesh->MarkChanged();
    return mesh;
}

Color EmissionOf(const char* material) { return Material::Find(material)->properties.GetColor("_EmissionColor"); }

}   // namespace

Shard& Shard::AddTo(SceneObject& parent, const PredictionMatrixHolderDefinition& holder) {
    SceneObject& object = parent.AddChild("shard " + holder.SectionItemId);
    return object.Add<Shard>([&](Shard& shard) {
        shard.holder = &holder;
        shard.scaleRoot = object.AddChild("crystals");
        auto mesh = MakeCrystal();
        // The first crystal goes to x = -0.25 and the second to 0.25. Each turns about 16 degrees,
        // so that their tops lean apart.
        float side = -1;
        for (auto& crystal : shard.crystals) {
            crystal = shard.scaleRoot->AddChild("crystal").Add<MeshRenderer>();
            crystal->mesh = mesh;
            crystal->object().SetPosition({side * 0.25f, 0, 0});
            crystal->object().SetRotation(glm::angleAxis(side * -0.28f, Vector3(0, 0, 1)));
            side = -side;
        }
        shard.dissolveGlow = shard.scaleRoot->AddChild("glow").Add<SpriteRenderer>([](SpriteRenderer& glow) {
            glow.SetSprite(PredictionMatrixResearchDefinitions::MatrixIcon());
            glow.SetSize(Vector2(3.2f));
            glow.material = Material::Find("halo");
        });
        shard.dissolveInParticles = object.AddChild("sparks").Add<ParticleSystem>([](ParticleSystem& sparks) {
            static_cast<ParticleStyle&>(sparks) = RimSparks(Look::IDEAS, 0.7f);
            sparks.rate = 45;
            // Sparks are emitted for 3 * 0.7 = 2.1 seconds, so the last ones appear before the
            // growth ends.
            sparks.duration = float(materializeDuration.Seconds()) * 0.7f;
            sparks.loops = sparks.playsAtOnce = false;
            sparks.usesRealTime = true;
        });
    });
}

void Shard::OnCreate() {
    PredictionMatrixPalette::OnChanged.Connect(this, [this] { ApplyPalette(); });
}

// During a growth this just stores the state; the crystals show it once the growth is completed or
// cancelled.
void Shard::SetState(bool isClaimed, bool isWaitingActivation, std::optional<PredictionMatrixUnitType> active) {
    claimed = isClaimed;
    waitingActivation = isWaitingActivation;
    activePrediction = active;
    ApplyPalette();
}

void Shard::ApplyPalette() {
    // A growth owns the look. A palette change in the middle of it redraws the same progress in
    // the new colours.
    if (materialization) return SetMaterializationProgress(*materialization);
    const PredictionMatrixPalette& palette = matrixPalette();
    bool isFull = claimed || waitingActivation;
    scaleRoot->SetScale(isFull ? 1 : lockedScaleMultiplier);
    dissolveGlow->SetColor(CLEAR);
    for (size_t i = 0; i < crystals.size(); ++i) {
        // Crystal i stands for unit i of the holder. A shard that waits for activation without
        // being claimed has full size, but neither crystal is lit.
        bool isLit = claimed && activePrediction == holder->UnitTypes[i];
        crystals[i]->materials = {Material::Find(isLit ? ACTIVE : isFull ? INACTIVE : LOCKED)};
        // Also removes the emission colour that a growth has left behind, which would otherwise
        // cover that of the material.
        crystals[i]->overrides.Clear();
        crystals[i]->overrides.Set("_Color", isLit    ? palette.activeFill
                                             : isFull ? palette.inactiveFill
                                                      : palette.lockedColor);
    }
}

void Shard::BeginMaterialization(bool playSound) {
    CancelMaterialization();
    // Needs a value before the first step, because SetMaterializationProgress ignores calls while
    // this is empty.
    materialization = 0;
    for (auto& crystal : crystals) crystal->materials = {Material::Find(INACTIVE)};
    SetMaterializationProgress(0);
    dissolveInParticles->Play();
    if (playSound) AudioController::getSingleton().PlaySfx("EntropyBurst"_sound);
}

// `nearPeak` rises from 0 to 1 up to peakTime and falls back to 0 after it. At 0.25 it is 0.5 and
// the scale halfway from 0.25 to 2, so 1.125; at 0.75 it is 0.5 again, but between 1 and 2, so
// 1.5. At the peak both halves give 2, so the change of start colour and scale doesn't show.
void Shard::SetMaterializationProgress(float progress) {
    if (!materialization) return;
    materialization = progress = std::clamp(progress, 0.f, 1.f);
    const PredictionMatrixPalette& palette = matrixPalette();
    bool isGrowing = progress <= peakTime;
    float nearPeak =
        isGrowing ? glm::smoothstep(0.f, peakTime, progress) : 1 - glm::smoothstep(peakTime, 1.f, progress);
    const Color& peak = palette.materializationPeak;
    scaleRoot->SetScale(std::lerp(isGrowing ? lockedScaleMultiplier : 1, peakScale, nearPeak));
    for (auto& crystal : crystals) {
        crystal->overrides.Set("_Color", Mix(isGrowing ? palette.lockedColor : palette.inactiveFill, peak, nearPeak));
        crystal->overrides.Set("_EmissionColor", Mix(EmissionOf(isGrowing ? LOCKED : INACTIVE), peak, nearPeak));
    }
    dissolveGlow->SetColor(Mix(CLEAR, peak, nearPeak));
}

void Shard::CompleteMaterialization(bool awaitActivation) {
    // Emptied first, or SetState would draw the last step of the growth again instead of the final
    // look.
    materialization.reset();
    SetState(claimed, awaitActivation, activePrediction);
}

void Shard::CancelMaterialization() {
    playing.Cancel();
    dissolveInParticles->Stop(true);   // sparks outlive the growth
    // The exchange empties the progress before ApplyPalette runs, so the stored state is drawn.
    // Without a growth there is nothing to restore.
    if (std::exchange(materialization, std::nullopt)) ApplyPalette();
}

void Shard::PlayMaterialization() {
    if (!IsActive()) return;
    BeginMaterialization(true);
    playing =
        Drive(*this, materializeDuration, [this](float t) { SetMaterializationProgress(t); }).InRealTime().Then([this] {
            // The shard takes the look of the state last given to SetState: unless it is claimed
            // by then, it shrinks back to its locked size.
            CompleteMaterialization(false);
        });
}

}   // namespace game
