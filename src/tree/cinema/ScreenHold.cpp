#include "tree/cinema/ScreenHold.h"

#include "core/GameController.h"
#include "tree/camera/CamShake.h"
#include "tree/cinema/CinemaController.h"
#include "tree/cinema/FutureBreachCameraEffects.h"
#include "tree/views/GameView.h"
#include "ui/UIManager.h"

using namespace engine;

namespace game {

ScreenHold::ScreenHold()
    : director(cinema()),
      effects(director->cam().effects),
      glitch(director->glitch()),
      hadBlocks(director->glitch().EnableBlockGlitch) {
    // These effects pass by themselves, so the end of the sequence leaves them off.
    effects.fade = CLEAR;
    effects.glitch = {};
    effects.inversion = effects.vignette.aberration = 0;
    if (const CamShake* shake = director->Get<CamShake>()) {
        shakeIntensity = shake->intensity;
        shakeRange = shake->moveRange;
    }
    for (const Ref<Image>& cover : {ui().vignette, ui().fakeBloom, ui().black}) {
        if (!cover) continue;
        FinishTweens(cover->object());   // the world may still be coming out of the dark
        covers.emplace_back(cover, cover->GetColor());
    }
}

ScreenHold::~ScreenHold() {
    for (auto& [cover, color] : covers) {
        if (!cover) continue;
        CancelTweens(cover->object());
        cover->SetColor(color);
    }
    Camera* camera = director ? director->Get<Camera>() : nullptr;
    if (!camera) return;   // the scene is being unloaded
    if (auto* pulses = director->Get<FutureBreachCameraEffects>()) pulses->StopPulse();
    if (auto* shader = director->Get<GlitchCameraShader>()) {
        static_cast<GlitchSettings&>(*shader) = glitch;
        shader->EnableBlockGlitch = hadBlocks;
        shader->strength = 1;
        shader->SetEnabled(false);
    }
    if (auto* shake = director->Get<CamShake>()) {
        shake->StopLerp();
        shake->intensity = shakeIntensity;
        shake->moveRange = shakeRange;
        shake->object().SetPosition({0, 0, 0});
    }
    camera->effects = effects;
    // The sequence may end somewhere else than it began.
    if (GameView* view = GameController::CurrentView(); view && GameController::camHandler) view->ShowVignette();
}

ScreenEffects& ScreenHold::Effects() const { return director->cam().effects; }

}   // namespace game
