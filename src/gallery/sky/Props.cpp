/*
 * Three scene components: a tap that sends the camera to a place for a moment, a label in the
 * game's language, and a switch that shows or dissolves objects by the camera's distance in the
 * garden.
 */
#include "gallery/sky/Props.h"

#include "beyond/sky/garden/GameViewBeyondGarden.h"
#include "core/GameController.h"
#include "items/Achievement.h"
#include "presentation/effects/materials/Dissolve.h"
#include "text/LocalizedUiText.h"
#include "tree/camera/CameraHandler.h"
#include "tree/cinema/StageHold.h"
#include "tree/nodes/NodeLabels.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

void PanCamera::OnPointerClick(PointerEvent&) {
    // Taps during a pan are ignored, so two routines never move the camera at once.
    if (!panning.IsRunning()) panning = StartRoutine(Pan());
}

Routine PanCamera::Pan() {
    CameraHandler& camera = *GameController::camHandler;
    const GameView& view = *GameController::CurrentView();
    // Copied before the camera moves, because the routine sets both back after the wait.
    float distance = view.camDistance, height = view.viewHeight;
    // This and the lock below are locals of the routine, so they last through the wait until it
    // ends.
    InputHold input = ui().HoldInput();
    Lock::Hold lock = GameView::disableCamMovement.Take();
    if (camEffect) camEffect->SetActive(true);
    camera.PanTo({targetPos, camera.GetRootPosition().z}, 0.5f);
    co_await RealTime{1_s};

    if (camEffect) camEffect->SetActive(false);
    camera.SetCamDistance(distance);
    camera.SetViewHeight(height);
}

void BeyondComingSoonText::OnCreate() {
    msg = &NodeLabels::AddTo(object());
    localization().OnLanguageChanged.Connect(this, [this] { Write(); });
    // The event only reports later changes, so the first text is written here.
    Write();
}

void BeyondComingSoonText::Write() const {
    msg->SetPills({{.place = {0, 0.35f}, .text = LocalizedUiText::Get("w_beyond"), .size = 0.5f},
                   {.place = {0, -0.35f}, .text = LocalizedUiText::Get("w_coming_soon"), .ink = Look::NOTE}});
}

void Beyond_Garden_Show_Object_Distance::OnFrame() {
    constexpr float UNSEEN = 0.001f;
    if (!GameViewBeyondGarden::instance) return;
    double dist = GameViewBeyondGarden::instance->GetLastActualDistance();
    for (const Ref<SceneObject>& shown : objects)
        if (shown) shown->SetActive(dist >= showDist);
    // Nearer than showDist the dissolves keep their last state.
    if (dist < showDist) return;
    for (const auto& [dissolve, minDist, maxDist, minVal, maxVal] : dissolves) {
        if (!dissolve) continue;
        // Maps the distance to a value and holds it at the ends: from 10 to 20 with values 0 to 1,
        // a distance of 15 gives 0.5 and 30 gives 1. maxDist has to differ from minDist, as their
        // difference is the divisor.
        float value = std::lerp(minVal, maxVal, float(std::clamp((dist - minDist) / (maxDist - minDist), 0.0, 1.0)));
        dissolve->object().SetActive(value >= UNSEEN);
        if (value >= UNSEEN) dissolve->SetValue(value);
    }
}

}   // namespace game
