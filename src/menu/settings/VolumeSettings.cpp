#include "menu/settings/VolumeSettings.h"

#include "engine/pictures/Sprite.h"
#include "items/ItemInfo.h"
#include "items/ItemLiterals.h"
#include "menu/settings/JukeboxUI.h"
#include "menu/settings/UIPauseMenu.h"
#include "presentation/audio/AudioController.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

namespace {

// What a row needs to know of sounds or of music.
struct Channel {
    const char* name;
    float (AudioController::*volume)() const;
    bool (AudioController::*isMuted)() const;
    void (AudioController::*setMuted)(bool);
    void (AudioController::*setFromSlider)(float);
};

constexpr Channel SOUND{"settings_sound", &AudioController::SfxVolume, &AudioController::IsSfxMuted,
                        &AudioController::SetSfxMuted, &AudioController::SetSfxFromSlider};
constexpr Channel MUSIC{"settings_music", &AudioController::BgmVolume, &AudioController::IsBgmMuted,
                        &AudioController::SetBgmMuted, &AudioController::SetBgmFromSlider};

// Keeps slider and switch in step, wherever the volume is changed.
class VolumeRow final : public Component {
public:
    const Channel* channel = nullptr;
    Slider* slider = nullptr;
    Image* sign = nullptr;

    void OnCreate() override {
        slider->OnChanged.Connect(this, [this](float value) { (Audio().*channel->setFromSlider)(value); });
        // The arrows and a controller get to the switch only past the loudest end of the slider.
        slider->OnKeyPress.Connect(this, [this] { Toggle(); });
        Audio().OnVolumesChanged.Connect(this, [this] { Refresh(); });
        Refresh();
    }

    void Toggle() const {
        bool wasMuted = (Audio().*channel->isMuted)();
        (Audio().*channel->setMuted)(!wasMuted);
        if (wasMuted && channel == &SOUND) Audio().PlaySfx("unmute"_sound);   // music says so by itself
    }

private:
    static AudioController& Audio() { return AudioController::getSingleton(); }

    void Refresh() {
        bool isMuted = (Audio().*channel->isMuted)();
        slider->SetValueSilently(isMuted ? 0 : (Audio().*channel->volume)());
        sign->SetSprite(FindSprite(isMuted ? "ui/icons/silent" : "ui/icons/sound"));
        sign->SetColor(isMuted ? Look::NOTE : Look::LIFE);
    }
};

void AddVolume(SceneObject& list, const Channel& channel) {
    constexpr Vector2 SWITCH{40, 36};
    Slider& slider = Look::AddSlider(list, channel.name);
    SceneObject& row = *slider.object().Parent();
    UIButtonBase& mute =
        Look::AddIconButton(row, std::string(channel.name) + " switch", FindSprite("ui/icons/sound"), nullptr);
    mute.object().Get<LayoutElement>()->SetMin(SWITCH).SetPreferred(SWITCH);
    VolumeRow& volume = row.Add<VolumeRow>([&](VolumeRow& added) {
        added.channel = &channel;
        added.slider = &slider;
        added.sign = mute.object().Child(0).Children().back()->Get<Image>();   // the sign on the face of the switch
    });
    mute.onButtonDown = [&volume] { volume.Toggle(); };
}

}   // namespace

void AddVolumeSettings(SceneObject& list) {
    AddVolume(list, SOUND);
    AddVolume(list, MUSIC);
    const ItemInfo* jukebox = ItemInfo::FindItemOrNull("store_jukebox"_id);
    if (jukebox && jukebox->owned() > 0) {
        Look::AddButton(list, "store_jukebox"_id, Look::DISMISS, [] {
            UIPauseMenu::ClosePauseMenu();
            JukeboxUI::ShowPopup();
        });
    }
}

}   // namespace game
