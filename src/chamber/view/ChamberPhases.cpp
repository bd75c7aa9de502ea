#include "chamber/view/ChamberPhases.h"

#include "chamber/rules/FutureBreach.h"
#include "chamber/rules/Singularity.h"
#include "chamber/semblance/SemblanceAvatar.h"
#include "chamber/semblance/SemblanceHeads.h"
#include "chamber/semblance/SemblancePhaseMorph.h"
#include "chamber/semblance/SemblancePhaseParticles.h"
#include "chamber/view/ChamberView.h"
#include "core/GameController.h"
#include "engine/canvas/Pointers.h"
#include "engine/physics/Collider.h"
#include "items/ItemLiterals.h"
#include "presentation/audio/AudioController.h"
#include "presentation/effects/motion/Rotators.h"
#include "prestige/rules/RealityReboot.h"
#include "tree/camera/CameraHandlerTarget.h"

using namespace engine;

namespace game {

namespace {

// A tap on the semblance shows its card.
class TerminusRuzizuded final : public Component, public PointerClickHandler {
public:
    void OnPointerClick(PointerEvent&) override {
        if (ChamberGlitches::cutsceneInProgress) return;
        ItemInfo& item = *"k_real_singularity"_item;
        GameViewMapRoom::SetCurrentInfo(&item);
        AudioController& audio = AudioController::getSingleton();
        if (audio.HasSfx(item.type)) audio.PlaySfx(item.type);
    }
};

// `radius` is in the object's own units.
void MakeSelectable(SceneObject& semblance, float radius) {
    semblance.Add<SphereCollider>().radius = radius;
    semblance.Add<TerminusRuzizuded>();
    semblance.Add<CameraHandlerTarget>([&](CameraHandlerTarget& target) {
        target.followHeight3 = 0;
        target.followCamDist4 = 3.3f * radius * semblance.Scale().x;
        target.fov = 50;
        target.spinFov = GameViewMapRoom::FovLimits();
        target.showReticule2 = false;
    });
}

}   // namespace

void ChamberPhases::Init(GameViewMapRoom& chamber) {
    room = chamber;
    appearance.emplace(room->phase2Frame.Get(), room->phase2Panels.Get(), room->beam.Get(), room->lighting.Get(),
                       room->beamOpeningT.Get(), room->beamOpeningB.Get());
    MakeSelectable(room->ruzizuded->object(), 0.9f);
    RuzizudedPhaseSettings::OnChanged.Connect(this, [this] { RefreshRuzizudedPhaseSettings(); });
}

void ChamberPhases::OnDestroy() {
    if (appearance) appearance->Dispose();
}

SceneObject& ChamberPhases::RuzizudedPhaseParent() const { return *room->ruzizudedPhaseRotator; }

RuzizudedPhaseParticles& ChamberPhases::StateParticles() const {
    return RuzizudedPhaseParticles::FindOrCreate(RuzizudedPhaseParent());
}

void ChamberPhases::SyncRuzizudedHead(bool repaired) {
    if (SceneObject* old = std::exchange(head, nullptr).Get()) {
        old->SetActive(false);
        old->Destroy();
    }
    bool isMended = FutureBreach::IsPostFutureBreach() && !AssendReset::pendingBrokenChamber;
    Phase phase;
    if (repaired) phase = SingularityPhase::Default;
    else if (Singularity::Level() > 0 || isMended) phase = heldPhase.value_or(Singularity::Phase());

    room->ruzizuded->object().SetActive(!phase);
    StateParticles().Show(phase);
    ApplyRuzizudedPhaseEnvironment(phase);
    if (!phase) return;
    head = AddHead(RuzizudedPhaseParent(), *phase);
    MakeSelectable(*head, HEAD_RADIUS);
    if (auto* morph = head->Get<RuzizudedPhaseMorph>(); morph && repaired) {
        morph->SetProgress(1);
        morph->PlayIdle(true);
    }
}

void ChamberPhases::FocusOnRuzizudedAvatar() const {
    (head ? *head : room->ruzizuded->object()).Get<CameraHandlerTarget>()->ApplyCamSettings(0, false);
}

void ChamberPhases::RestoreRuzizudedPhaseSettings(Phase rotation, Phase environment) {
    rotationPhase = rotation;
    environmentPhase = environment;
    RefreshRuzizudedPhaseSettings();
}

void ChamberPhases::RefreshRuzizudedPhaseSettings() {
    if (rotationPhase) {
        RuzizudedPhaseParent().Get<SpinObject>()->rotateSpeed =
            RuzizudedPhaseSettings::Tuning(rotationPhase).rotationDegreesPerSecond;
    }
    appearance->Apply(environmentPhase ? &RuzizudedPhaseSettings::Tuning(environmentPhase) : nullptr);
    room->UpdateVignetteColor();
}

std::optional<Color> ChamberPhases::RuzizudedVignetteColor() const {
    const auto& tuning = RuzizudedPhaseSettings::Tuning(environmentPhase);
    return tuning.overrideVignette ? std::optional(tuning.vignette) : std::nullopt;
}

std::vector<SceneObject*> ChamberPhases::GetRuzizudedPresentationRoots() const {
    std::vector<SceneObject*> roots;
    for (const ChamberParts::Object& parent : {room->ruzizudedHolder, room->ruzizudedPhaseRotator}) {
        for (const auto& child : parent->Children()) {
            if (room->ruzizudedPhaseRotator != child.get() && !child->Get<RuzizudedPhaseParticles>())
                roots.push_back(child.get());
        }
    }
    return roots;
}

}   // namespace game
