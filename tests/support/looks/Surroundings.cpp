/*
 * Puts the state of sound, time, input and interface into one map of plain numbers. Two such maps,
 * taken before and after a show, can be compared, and the key of an entry that differs says what
 * wasn't given back. Switches become 0 or 1.
 */
#include "support/looks/Surroundings.h"

#include "engine/sound/AudioSource.h"
#include "presentation/audio/AudioController.h"
#include "support/looks/WellHeard.h"
#include "tree/views/GameView.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"
#include "ui/hud/UIPopupManager.h"

namespace game {

// Counts pictures and texts instead of objects, so an empty container left behind doesn't matter.
static double FloatingThings() {
    size_t count = 0;
    for (const engine::SceneObject* layer : {&ui().GetPanelContainer(), &ui().Popups->object(), &*ui().Popups->front})
        count += layer->GetAllInChildren<engine::Graphic>().size();
    return double(count);
}

std::map<std::string, double> Surroundings() {
    AudioController& audio = AudioController::getSingleton();
    const auto& music = *audio.object().Get<engine::AudioSource>();
    // Muted music counts as volume 0, whatever volume is set.
    return {{"the volume of sounds", engine::mixer().Volume("SfxVol")},
            {"the volume of music", music.IsMuted() ? 0 : audio.BgmVolume()},
            {"music", IsMusicHeard()},
            {"the pace of time", engine::clocks().TimeScale()},
            {"what floats over the game", FloatingThings()},
            {"the player's input", UIManager::IsInputEnabled},
            {"the back key", UIManager::bBackButtonActive},
            {"the HUD", int(ui().hud->GetState())},
            {"the HUD's buttons", ui().hudCanvasGroup->CanInteract()},
            {"the camera", !GameView::disableCamMovement}};
}

}   // namespace game
