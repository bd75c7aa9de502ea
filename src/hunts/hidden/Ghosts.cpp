#include "engine/render/Material.h"
#include "engine/render/Particles.h"
#include "engine/render/Renderer.h"
#include "hunts/hidden/HiddenThing.h"
#include "hunts/hud/HuntLook.h"
#include "presentation/audio/AudioController.h"
#include "tree/camera/CameraHandlerTarget.h"
#include "tree/gardens/pieces/SecretParts.h"
#include "ui/UIManager.h"

using namespace engine;

namespace game {

void Halloween_Object_Controller::ChangeMatAlpha(float value) const {
    if (!figure) return;
    for (MeshRenderer* skin : figure->GetAllInChildren<MeshRenderer>()) {
        skin->materials = {Material::Find("figure with rim")};
        skin->overrides.Set("_RimColor", Color{value, value, value, value});
    }
}

Routine Halloween_Object_Controller::Collect(Hunt::Find) {
    {
        InputHold input = ui().HoldInput();
        LookClosely();
        co_await 0.5_s;
        HudHold hud = ui().HideHud();
        AudioController::getSingleton().PlaySfx("dodoNoise"_sound);
        co_await 1_s;
        figure->SetActive(false);
        ParticleSystem& puff = AddSparks(*body, "puff", Color::Hex(0x9fe0c4), 70, 2.5f);
        puff.object().SetPosition({0, 0.5f, 0});
        puff.force = {0, 0.8f, 0};
        puff.lifetime = {1, 2};
        puff.Play();
        co_await 2_s;
        DoCancelSelectionHelper();
    }
    HuntLook::Ghosts().ShowFind();
}

}   // namespace game
