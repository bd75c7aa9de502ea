#include "beyond/sky/hud/SpaceTimeController.h"

#include "items/ItemLiterals.h"
#include "text/Localization.h"
#include "ui/kit/Look.h"
#include "ui/kit/SmallWidgets.h"

using namespace engine;

namespace game {

void SpaceTimeControls::OnCreate() {
    constexpr float BUTTON = 42, GAP = 6, TEXT = 20;
    RectOf(object()).SetSizeDelta({3 * BUTTON + 2 * GAP, BUTTON + TEXT});
    holder = AddRect(object(), "holder").object();
    txt = Look::AddPlain(*holder, 13, Look::LIFE, true);
    Look::Align(*txt, TextAlign::Center);
    txt->rect().PlaceAt(TOP, {0, 0}, {180, TEXT - 2});
    txt->takesPointer = false;

    auto add = [&](const char* term, const char* icon, Vector2 corner, std::function<void()> action) {
        SceneObject& button = Look::AddIconButton(*holder, term, FindSprite(icon), std::move(action)).object();
        RectOf(button).PlaceAt(corner, {0, 0}, Vector2(BUTTON));
        AddHoverName(button, term);
        return &button;
    };
    add("sky_time_back", "ui/sky/back", BOTTOM_LEFT, [this] { ClickBackward(); });
    imgPause = add("sky_time_pause", "ui/sky/pause", BOTTOM, [this] { PauseMovement(); });
    imgPlay = add("sky_time_play", "ui/icons/start", BOTTOM, [this] { PauseMovement(); });
    add("sky_time_forward", "ui/sky/forward", BOTTOM_RIGHT, [this] { ClickFoward(); });
    OnFrame();
}

void SpaceTimeControls::DoDirectionClick(int sign) {
    if (SpaceTime::StepSpeed(sign)) OnFrame();
}

void SpaceTimeControls::PauseMovement() {
    if (SpaceTime::TogglePaused()) OnFrame();
}

void SpaceTimeControls::OnFrame() {
    imgPause->SetActive(!ShowsPlayIcon());
    imgPlay->SetActive(ShowsPlayIcon());
    std::pair now{SpaceTime::Speed(), localization().Version()};
    if (std::exchange(written, now) != now) txt->SetText(SpaceTime::SpeedText());
}

void SpaceTimeController::OnCreate() {
    ExitNewLife();   // a reveal may have been cut short
    instance = this;
    SpaceTimeControls::OnCreate();
    OnFixedStep();
}

void SpaceTimeController::OnFixedStep() { holder->SetActive("stat_beyond_rank"_item->owned() >= 2); }

}   // namespace game
