/*
 * Builds the glowing core inside a head from a camera-facing halo and a spinning wire figure, and
 * styles both by phase. AddTo puts the parts together, and BindSettings picks the phase whose
 * tuning RefreshAppearance copies onto them. The same refresh runs when the phase settings
 * announce a change, so new tunings reach cores that already exist.
 */
#include "chamber/semblance/SemblanceCore.h"

#include "engine/figures/Figure.h"
#include "engine/motion/Tween.h"
#include "engine/pictures/Sprite.h"
#include "engine/render/Renderer.h"
#include "presentation/effects/motion/Billboards.h"
#include "presentation/effects/motion/Rotators.h"

using namespace engine;

namespace game {

SpriteRenderer& AddHalo(SceneObject& parent, std::string name, float size, const Color& color) {
    // Static, so that the pointer handed to each renderer below outlives this call. The sprite
    // stays white and is shared; size and colour are set per renderer.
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
    // The look as built is kept on the first refresh, before anything is overwritten. Taken later,
    // it would hold a phase's values, and a core without a phase could not go back.
    if (!original) original = {billboard->Scale(), glow->GetColor(), wireRot->rotateSpeed};
    const auto& look = phase ? RuzizudedPhaseSettings::Tuning(phase).core : *original;
    billboard->SetScale(look.billboardScale);
    glow->SetColor(look.glowColor);
    wireRot->rotateSpeed = look.wireRotation;
}

// -- The semblance's places on the tree

void RuzizudedPrimarySimManager::OnStart() {
    if (!firstIdeaRuzizuded) return;
    for (const Ref<SceneObject>& place : {firstIdeaRuzizuded, realityEngineRuzizuded})
        if (place) place->SetActive(false);
}

}   // namespace game
