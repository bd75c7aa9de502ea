/*
 * Clears the chamber around the semblance and later puts it back. The constructor records
 * positions, scales, widths and visibility, then starts two tweens that drive Isolate and
 * SetHardware from 0 to 1. Both compute from the recorded values and not from the last step, so
 * the destructor can undo any progress by calling them with 0. Only one such object should live at
 * a time, as a second would record the cleared chamber as the original.
 */
#include "chamber/view/ChapterPresentation.h"

#include "chamber/view/ChamberLine.h"
#include "chamber/view/ChamberPhases.h"
#include "chamber/view/ChamberSphere.h"
#include "chamber/view/ChamberView.h"
#include "core/GameController.h"
#include "engine/render/Particles.h"
#include "engine/scene/Scene.h"
#include "tree/camera/CameraHandler.h"

using namespace engine;

namespace game {

static const RuzizudedPhaseSettings::Staging& Tuning() { return RuzizudedPhaseSettings::Load().staging; }

// These initializers must read the chamber before the body hides the cones, stops the particles
// and moves the hardware.
ChapterPresentation::ChapterPresentation(GameViewMapRoom& chamber, bool immediate)
    : room(chamber),
      cameraFocus(*GameController::camHandler, *chamber.ruzizudedPhaseRotator),
      holosphere(chamber.holosphere.Get()),
      topPosition(chamber.topHardware->Position()),
      bottomPosition(chamber.botHardware->Position()),
      topVisible(chamber.topCone->object().IsActive()),
      bottomVisible(chamber.botCone->object().IsActive()),
      particlesPlaying(chamber.beamParticles->IsPlaying()) {
    for (const Ref<GlassNode>& node : room->sphere().GlassNodes())
        nodes.emplace_back(node->object(), node->object().Scale());
    for (const Ref<TerminusLine>& line : room->sphere().Lines()) lines.emplace_back(line->lr, line->lr->Width());

    StageCamera(immediate);
    room->topCone->object().SetActive(false);
    room->botCone->object().SetActive(false);
    room->beamParticles->Stop(immediate);
    // Both tweens hold a bare pointer to this object, while running on the room, which may outlive
    // it. That is why the destructor has to cancel them.
    isolating = Drive(*room, Duration::Seconds(Tuning().isolateSeconds), [this](float t) { Isolate(t); });
    isolating.Ease(Tuning().isolateEase).InRealTime();
    parting = Drive(*room, Duration::Seconds(Tuning().hardwareMoveSeconds), [this](float t) { SetHardware(t); });
    parting.Ease(Tuning().hardwareMoveEase).InRealTime();
    if (!immediate) return;
    isolating.Finish();
    parting.Finish();
}

ChapterPresentation::~ChapterPresentation() {
    // Cancelled first, so that no later step can undo the restoring below or reach a destroyed
    // object.
    isolating.Cancel();
    parting.Cancel();
    // Without a room, or while the scene is being torn down, there is nothing left to restore.
    if (!room || world().IsTearingDown()) return;
    Isolate(0);
    SetHardware(0);
    holosphere.Restore();
    room->topCone->object().SetActive(topVisible);
    room->botCone->object().SetActive(bottomVisible);
    if (particlesPlaying) room->beamParticles->Play();
}

void ChapterPresentation::StageCamera(bool immediate) {
    CameraHandler& camera = *GameController::camHandler;
    // This multiplies the camera's present value, so a second call would multiply it again.
    camera.SetLookSmoothTime(camera.GetLookSmoothTime() * Tuning().cameraLookSmoothMultiplier);
    camera.focusOffset = Tuning().cameraFocusOffset;
    camera.ZoomTo(Tuning().cameraFieldOfView, std::max(Tuning().cameraZoomSeconds, 0.f));
    if (immediate) camera.CompleteSmoothMovement();
}

void ChapterPresentation::Isolate(float t) {
    float left = 1 - t;
    for (const auto& [line, width] : lines) {
        if (!line) continue;
        // A line recorded with width 0.4 has 0.3 left at t = 0.25. Starting from the recorded
        // width keeps the steps from compounding.
        line->SetWidth(width * left);
        line->object().SetActive(left > 0);   // a line without a width still has its soft edge
    }
    for (const auto& [node, scale] : nodes)
        if (node) node->SetScale(scale * left);
    room->phases().PhaseAppearance().SetBeamVisibility(left);
    // White leaves the colour as it was, so t = 0 shows the holosphere unchanged.
    holosphere.Multiply("_Color", Mix(WHITE, CLEAR, t));
}

void ChapterPresentation::SetHardware(float t) {
    // Only the height moves: from 4 to a target of 10, t = 0.5 gives 7. The recorded x and z are
    // written back at each step.
    auto move = [t](SceneObject& hardware, const Vector3& from, float y) {
        hardware.SetPosition({from.x, std::lerp(from.y, y, t), from.z});
    };
    move(*room->topHardware, topPosition, Tuning().topHardwareY);
    move(*room->botHardware, bottomPosition, Tuning().bottomHardwareY);
}

Routine ChapterPresentation::RecenterOnRuzizuded(float fieldOfView) {
    return cameraFocus.Recenter(Tuning().cameraRecenterSeconds, fieldOfView);
}

Routine ChapterPresentation::ZoomAfterRuzizudedTaps(float fieldOfView) {
    // The duration is a constant of the camera focus here, whereas recentering takes its own from
    // the tuning.
    return cameraFocus.Zoom(fieldOfView, RuzizudedPhaseCameraFocus::AfterTapsZoomSeconds);
}

}   // namespace game
