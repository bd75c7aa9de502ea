/*
 * Builds a glowing core and a set of spinning rings. AddTo assembles the core's billboard, glow
 * and wire figure; BindSettings picks a phase, and RefreshAppearance then copies that phase's
 * tuning onto the three parts, again whenever the settings change. The rings are separate: their
 * manager shows some of them or brings one to rest.
 */
#include "simulations/semblance/RuzizudedCore.h"

#include "engine/figures/Figure.h"
#include "engine/motion/Tween.h"
#include "engine/pictures/Sprite.h"
#include "engine/render/Renderer.h"
#include "presentation/effects/motion/Billboards.h"
#include "presentation/effects/motion/Rotators.h"

using namespace engine;

namespace game {

SpriteRenderer& AddHalo(SceneObject& parent, std::string name, float size, const Color& color) {
    // Static, so that the address given to the renderer stays good after the call. One white
    // sprite serves each halo, and the color comes from the renderer.
    static const Sprite white{.name = "halo", .color = WHITE};
    SceneObject& halo = parent.AddChild(std::move(name));
    halo.Add<BillboardBetter>();
    return halo.Add<SpriteRenderer>([&](SpriteRenderer& renderer) {
        renderer.material = Material::Find("halo");
        renderer.SetSprite(&white);
        renderer.SetSize(Vector2(size));
        renderer.SetColor(color);
    });
}

// -- The core

RuzizudedCore& RuzizudedCore::AddTo(SceneObject& head) {
    SceneObject& object = head.AddChild("core");
    return object.Add<RuzizudedCore>([&](RuzizudedCore& core) {
        core.billboard = object.AddChild("billboard");
        core.glow = AddHalo(*core.billboard, "glow", 4, Color::Hex(0x6c87d7));
        core.wireRot = AddFigure(object, "model/semblance/core").Add<SpinObject>([](SpinObject& spin) {
            spin.useLocalSpace = true;
        });
    });
}

void RuzizudedCore::OnCreate() {
    RuzizudedPhaseSettings::OnChanged.Connect(this, [this] { RefreshAppearance(); });
}

void RuzizudedCore::BindSettings(std::optional<SingularityPhase> savedPhase) {
    phase = savedPhase;
    RefreshAppearance();
}

void RuzizudedCore::RefreshAppearance() {
    // The look from AddTo is kept on the first refresh, before any tuning overwrites it. Without
    // that, a core whose phase is empty could not return to it.
    if (!original) original = {billboard->Scale(), glow->GetColor(), wireRot->rotateSpeed};
    const auto& look = phase ? RuzizudedPhaseSettings::Tuning(phase).core : *original;
    billboard->SetScale(look.billboardScale);
    glow->SetColor(look.glowColor);
    wireRot->rotateSpeed = look.wireRotation;
}

// -- The rings

RuzizudedRingsManager& RuzizudedRingsManager::AddTo(SceneObject& parent) {
    constexpr std::pair<float, Vector3> SPINS[RingCount] = {{100, {0.2f, 0.5f, 1}},
                                                            {120, {1, 0.5f, 0.5f}},
                                                            {80, {0.5f, 1, 0.2f}},
                                                            {110, {0.5f, 0.2f, 1}},
                                                            {90, {1, 0.2f, 0.5f}}};
    auto& manager = parent.AddChild("rings").Add<RuzizudedRingsManager>();
    for (size_t i = 0; i < RingCount; ++i) {
        SceneObject& ring = AddFigure(manager.object(), "model/engine/ring");
        // The rings grow outwards: 0.6 for the first, 0.7 for the next, and 1.0 for the fifth.
        ring.SetScale(0.6f + 0.1f * float(i));
        RotationAxis& spin = ring.Add<RotationAxis>();
        std::tie(spin.speed, spin.axis) = SPINS[i];
        manager.rings[i] = spin;
    }
    return manager;
}

RotationAxis* RuzizudedRingsManager::GetRing(int index) const {
    return index >= 0 && index < RingCount ? rings[size_t(index)].Get() : nullptr;
}

void RuzizudedRingsManager::SetActiveRingCount(int activeRingCount) {
    // A count of 2 leaves rings 0 and 1 showing; 0 or less hides the whole set, and too high a
    // count shows all of it.
    for (int i = 0; i < RingCount; ++i)
        if (RotationAxis* ring = GetRing(i)) ring->object().SetActive(i < activeRingCount);
}

void RuzizudedRingsManager::StopRingAtRotation(int ringIndex, Duration duration) {
    RotationAxis* ring = GetRing(ringIndex);
    if (!ring) return;
    // Speed and rotation run over the same time with the same easing, so the spin has died out
    // when the ring reaches its fixed pose and doesn't carry it away again.
    DriveValue(*ring, ring->speed, 0, duration, [ring](float speed) { ring->speed = speed; }).Ease(OutQuad);
    RotateTo(ring->object(), Euler({-25.488f, -70.966f, 95.544f}), duration).Ease(OutQuad);
}

void RuzizudedPrimarySimManager::OnStart() {
    for (const Ref<SceneObject>& place : {firstIdeaRuzizuded, realityEngineRuzizuded})
        if (place) place->SetActive(false);
}

}   // namespace game
