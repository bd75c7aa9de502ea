/*
 * Takes the semblance from its throbbing through wireframe and shards to the mended head. The
 * constructor records the glows and prepares hidden shards; the other methods set a state from the
 * progress the caller passes in, and keep no clock of their own. The shards share the scene with
 * the real ball, which is switched off while they show. When the repair is complete they are
 * destroyed, and the reference to them is emptied to mark that.
 */
#include "chamber/crash/CrashSemblance.h"

#include <numbers>

#include "chamber/semblance/SemblanceAvatar.h"
#include "chamber/semblance/SemblanceCore.h"
#include "chamber/semblance/SemblancePhaseMorph.h"
#include "chamber/view/ChamberView.h"
#include "engine/figures/Figure.h"
#include "engine/motion/Curve.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Scene.h"
#include "presentation/effects/motion/Rotators.h"
#include "tree/cinema/BallTalk.h"

using namespace engine;

namespace game {

// The shards are cut now, and not in the frame of the explosion.
CrashSemblance::CrashSemblance(GameViewMapRoom& room, std::shared_ptr<Material> white)
    : chamber(room),
      white(std::move(white)),
      ruzizudedTint(*room.ruzizuded->body),
      fractured(room.crashRuzizuded.MakeHidden(*room.ruzizudedPhaseRotator)) {
    for (SpriteRenderer* glow : room.ruzizuded->object().GetAllInChildren<SpriteRenderer>(Inactive::Include))
        if (glow->object().name.starts_with("glow"))
            ruzizudedGlows.push_back({glow, glow->GetColor(), glow->object().Scale()});
    // The order is by width in the scene, size times scale: a sprite 4 wide at a scale of 0.5
    // comes before one 3 wide at 1. RepairRuzizuded takes the first glow and GrowUpgradeGlows the
    // others, so both rely on it.
    std::ranges::stable_sort(ruzizudedGlows, {},
                             [](const Glow& glow) { return glow.renderer->Size().x * glow.scale.x; });
    for (Collider* collider : fractured->GetAllInChildren<Collider>(Inactive::Include)) collider->SetEnabled(false);
    // The wires in the cores stand still; those of the mended head turn.
    for (SpinObject* wire : fractured->GetAllInChildren<SpinObject>(Inactive::Include)) wire->SetEnabled(false);
}

CrashSemblance::~CrashSemblance() {
    if (!chamber || world().IsTearingDown()) return;
    RestoreRuzizudedGlows();
    if (fractured) fractured->Destroy();
    chamber->ruzizuded->ball->object().SetActive(true);
    ResumeDeadRotation();
}

// The semblance beats once in two seconds, then evenly faster up to ten times in three seconds, and stays at that.
void CrashSemblance::SetRuzizudedCharge(float elapsed, float duration) {
    constexpr float SLOWEST = 0.5f, FASTEST = 1 / 0.3f;
    // The white would replace the materials the body has as a wireframe, so it stays away once
    // that exists.
    if (!ruzizudedWireframe) ruzizudedTint.Apply(white);
    float rising = std::clamp(elapsed, 0.f, duration), over = std::max(elapsed - duration, 0.f);
    // This is the beat rate summed up over time, so the phase doesn't jump while the rate rises.
    // With a duration of 4, there are 2 + 5.67 = 7.67 beats after 4 seconds, and 11 after 5. The
    // duration has to be above 0.
    float beats = SLOWEST * rising + (FASTEST - SLOWEST) / 2 * rising * rising / duration + FASTEST * over;
    float light = 0.5f + 0.5f * std::cos(2 * std::numbers::pi_v<float> * beats);
    for (const Glow& glow : ruzizudedGlows) {
        // The brightest channel becomes the grey: (0.2, 0.8, 0.5) turns into 0.8 in all three,
        // with the alpha kept. Just "glow (2)" keeps its hue and throbs.
        Color grey = WHITE.Times(std::max({glow.color.r, glow.color.g, glow.color.b})).WithAlpha(glow.color.a);
        glow.renderer->SetColor(glow.renderer->object().name == "glow (2)" ? glow.color.Times(light) : grey);
    }
}

void CrashSemblance::ShowWireframeRuzizuded() {
    if (!ruzizudedWireframe) ruzizudedWireframe.emplace(*chamber->ruzizuded->body);
}

void CrashSemblance::PauseDeadRotation() const {
    chamber->ruzizudedPhaseRotator->Get<SpinObject>()->SetEnabled(false);
    chamber->ruzizudedPhaseRotator->SetRotation({1, 0, 0, 0});
}

void CrashSemblance::ResumeDeadRotation() const { chamber->ruzizudedPhaseRotator->Get<SpinObject>()->SetEnabled(true); }

// This needs the shards, so it can't follow a completed repair. The morph has to be found before
// RepairRuzizuded sets its start. That call leaves the cores green, so they are blackened after
// it.
void CrashSemblance::ShowFracturedRuzizuded() {
    chamber->ruzizuded->ball->object().SetActive(false);
    PauseDeadRotation();
    fractured->SetActive(true);
    fracturedMorph = RuzizudedPhaseMorph::FindOrCreate(*fractured, SingularityPhase::Default);
    RepairRuzizuded(0, 0);
    ShowCores(BLACK, 0);
}

void CrashSemblance::ShowCores(const Color& tint, float light) const {
    for (RuzizudedCore* core : fractured->GetAllInChildren<RuzizudedCore>(Inactive::Include)) {
        core->wireRot->Get<Figure>()->SetTint(tint);
        for (SceneObject* part : {core->wireRot->object().FindDescendant("wires"), &core->glow->object()})
            if (part) part->SetScale(light);
    }
}

// The shards and their cores have separate progress, but `progress` alone decides when the repair
// is over. Calls after that return at once.
void CrashSemblance::RepairRuzizuded(float progress, float coreProgress) {
    constexpr Color ASHES = Color::Hex(0x5a5560);
    if (!fractured) return;
    float whole = Smooth(progress), alive = Smooth(coreProgress);
    // With `alive` at 0.5 the tint is (0.5, 1, 0.5); at 1 it is white.
    ShowCores({alive, 1, alive, 1}, alive);   // the cores come back green, and turn white
    if (fracturedMorph) {
        fracturedMorph->ResetProgress(whole);
        fracturedMorph->SetProgress(whole);
        fracturedMorph->SetTapColor(ASHES, 1 - whole);
        fracturedMorph->targetRenderer->overrides.Set("_Glow", alive);
    }
    // At 0 the glow keeps its size, so the start pose set by ShowFracturedRuzizuded doesn't touch
    // it.
    if (whole > 0 && !ruzizudedGlows.empty())
        ruzizudedGlows[0].renderer->object().SetScale(ruzizudedGlows[0].scale * whole);
    if (progress < 1) return;
    fractured->SetActive(false);
    // Emptying the reference keeps the destructor from destroying the shards a second time.
    std::exchange(fractured, nullptr)->Destroy();
    chamber->ShowRepairedRuzizuded();
    chamber->ruzizuded->object().SetActive(true);   // its glows show only while it is active
    ResumeDeadRotation();
}

void CrashSemblance::HideRuzizudedGlows() {
    for (const Glow& glow : ruzizudedGlows) glow.renderer->SetEnabled(false);
}

void CrashSemblance::RestoreRuzizudedGlows() {
    ruzizudedTint.Restore();
    for (const Glow& glow : ruzizudedGlows) {
        glow.renderer->SetColor(glow.color);
        glow.renderer->SetEnabled(true);
        glow.renderer->object().SetScale(glow.scale);
    }
}

void CrashSemblance::ResetRecoveryGlows() {
    for (const Glow& glow : ruzizudedGlows) glow.renderer->object().SetScale(0);
}

void CrashSemblance::GrowUpgradeGlows(float progress) {
    // Starting at 1 leaves out the smallest glow, and also copes with an empty list.
    for (size_t i = 1; i < ruzizudedGlows.size(); ++i)
        ruzizudedGlows[i].renderer->object().SetScale(ruzizudedGlows[i].scale * Smooth(progress));
}

}   // namespace game
