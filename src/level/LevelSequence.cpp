/*
 * Leads a level's cutscene from the first fade to the last. MakeRoom hands out the covering
 * object, one at a time; the component added to it starts Play, which holds back the economy, the
 * input and the HUD, and calls the subclass's Appear, Reveal, Return and Returned between fades
 * and taps. The other methods fill the stage, which Play creates just before Appear, so those that
 * add to it can't be called earlier.
 */
#include "level/LevelSequence.h"

#include "core/ConstantColors.h"
#include "core/Constants.h"
#include "economy/EconomyLoop.h"
#include "engine/canvas/CanvasParticles.h"
#include "engine/figures/Figure.h"
#include "engine/input/Input.h"
#include "engine/render/Screen.h"
#include "items/ItemLiterals.h"
#include "level/UIPlayerLevel.h"
#include "level/rules/PlayerLevel.h"
#include "presentation/audio/AudioController.h"
#include "presentation/effects/light/RimSparks.h"
#include "presentation/figures/UIModelPreview.h"
#include "prestige/engine/EngineLook.h"
#include "ui/UIManager.h"
#include "ui/hud/UIPopupManager.h"
#include "ui/kit/SmallWidgets.h"
#include "ui/navigation/GamepadNavExperiment.h"
#include "ui/panels/UnaskedPanels.h"

using namespace engine;

namespace game {

using namespace EngineLook;

SceneObject* LevelSequence::MakeRoom(std::string name) {
    if (instance || Constants::SkipCutscenes) return nullptr;
    // Taken as soon as the object exists, before any sequence is on it. A caller that gets an
    // object must therefore add a sequence, whose Play destroys it at the end; nothing else here
    // frees the place for the next one.
    instance = AddRect(ui().GetPanelContainer(), std::move(name)).object();
    return instance.Get();
}

SceneObject& LevelSequence::AddPlace(std::string name, float y, Vector2 size) {
    return AddRect(*stage, std::move(name)).PlaceAt(CENTER, {0, y}, size).object();
}

Label& LevelSequence::AddLine(float y, float size, const Color& color, const std::string& text) {
    Label& label = size >= Look::TITLE_SIZE ? Look::AddTitle(*stage, text) : Centered(Look::AddText(*stage, text));
    label.rect().PlaceAt(CENTER, {0, y}, {480, size * 1.3f});
    // The tap belongs to the button on the whole screen, so a line mustn't catch it.
    label.takesPointer = false;
    return Restyle(label, size, color);
}

void LevelSequence::Burst(float y, const Color& color) {
    ParticleStyle sparks = RimSparks(color, 110);
    sparks.rate = 14;
    AddCanvasParticles(AddPlace("sparks", y, {0, 0}), "sparks", sparks).Emit(90);
    for (int i = 0; i < 3; ++i) {
        Image& ring = AddPlace("ring", y, {0, 0}).Add<Image>();
        ring.takesPointer = false;
        ring.SetStyle({.top = CLEAR, .bottom = CLEAR});
        // Each ring grows from 200 to 1100 while its border thins from 4 to 0. Halfway through its
        // time OutCubic gives t = 0.875, so it is already 987.5 wide. The three start at 0, 0.18
        // and 0.36 s.
        Drive(ring, 2_s,
              [&ring, color](float t) {
                  ring.rect().SetSizeDelta(Vector2(200 + 900 * t));
                  ring.SetStyle({.top = CLEAR,
                                 .bottom = CLEAR,
                                 .radius = 999,
                                 .border = color.WithAlpha(1 - t),
                                 .borderWidth = 4 * (1 - t)});
              })
            .Ease(OutCubic)
            .Delay(0.18_s * i);
    }
}

void LevelSequence::FlySemblanceIn() {
    AudioController::getSingleton().PlaySfx("Reality_Simulation_Level_Up_Reveal"_sound);
    semblance = AddModelPreview(*stage, {300, 300}, FindModel("model/engine/semblance"));
    semblance->display->takesPointer = false;
    RectOf(semblance->object()).PlaceAt(CENTER, {0, MIDDLE}, {300, 300});
    semblance->object().SetScale(0);
    ScaleTo(semblance->object(), 1, 1_s).Ease(OutQuad);
    SpinDown(800, 1_s);
}

void LevelSequence::SpinDown(float from, Duration duration) {
    // Ends at 10 degrees per second and not at 0, so the semblance keeps turning slowly while a
    // tap is awaited.
    spinning = DriveValue(*this, from, 10, duration, [this](float speed) {
                   semblance->degreesPerSecond = speed;
               }).Ease(OutQuad);
}

// Needs FlySemblanceIn first, which creates the semblance.
void LevelSequence::BurstSemblance() {
    AudioController::getSingleton().PlaySfx("Reality_Simulation_Level_Up"_sound);
    ui().LevelUpFlash(1.3_s, Mix(Constants::COLOR_LEVEL_UP, BLACK, 0.5f));
    Burst(MIDDLE, Constants::COLOR_LEVEL_UP);
    Bump(semblance->object(), 1.5f, 1_s);
    ColorTo(*semblance->display, Constants::COLOR_LEVEL_UP, 0.7_s);
    SpinDown(500, 2_s);
}

void LevelSequence::BurstLevelPoints(int count) {
    constexpr int MOST_ICONS = 10;
    // The icons are only for show: 25 levels send 10 of them, and a count of 0 still sends one.
    ui().Popups->CurrencyExplosion(CurrencyType::LEVELPOINT, std::clamp(count, 1, MOST_ICONS), screen().Center(),
                                   {.arcDuration = 0.6_s, .arcStrength = 200});
}

void LevelSequence::ExplainLevelsOnce(std::optional<int> level) {
    static const auto explain = [] {
        ItemInfo& isExplained = *"stat_sim_score_level_up"_item;
        if (isExplained.OwnsAnyAmountOf()) return;
        // Marked before the popup opens, so that a later call finds it done.
        isExplained.SetOwned(1);
        UIPlayerLevel::ShowTutorialPopup();
    };
    // Tied to the UI and not to this sequence, which destroys itself right after Returned. The
    // level is compared when the two seconds are over, so a player who has moved on to another
    // level isn't told about the old one.
    CallLater(ui(), 2_s, [level] {
        if (!level || PlayerLevel::currentLevel() == *level) UnaskedPanels::Open(explain);
    });
}

// Waits for a tap anywhere, or for a key.
Routine LevelSequence::Tap(const char* prompt) {
    Label& hint = AddLine(-290, Look::TEXT_SIZE, Look::NOTE, prompt);
    Breathe(hint.object().Add<CanvasGroup>());
    // A click during Appear or Reveal sets this too, and without the reset it would end the wait
    // at once.
    wasTapped = false;
    auto isHit = [](Key key) { return input().WasPressed(key); };
    co_await Until{[this, isHit] {
        return wasTapped || isClosing || isHit(Key::Enter) || isHit(Key::Space) || isHit(Key::Escape);
    }};
    hint.object().Destroy();
}

Routine LevelSequence::Play() {
    Lock::Hold economy = EconomyLoop::isHeldUp.Take();
    // Without this lock, keys would tap the world behind the screen, and a prize could begin over it.
    auto keepsWorldAway = Tarn::Quill::Gamepad::GamepadNavExperiment::CreateModalLock();
    InputHold input = ui().HoldInput();
    HudHold hud = ui().HideHud();
    object().Add<Image>().SetStyle({.top = Color::Hex(0x1c1240), .bottom = Color::Hex(0x05050f)});
    object().Add<engine::Button>().OnClick.Connect(this, [this] { wasTapped = true; });
    // This group fades the whole screen, the one on the stage only what is shown. So the things
    // can go first, and the world is made ready behind the dark background.
    CanvasGroup& all = object().Add<CanvasGroup>();
    all.SetAlpha(0);
    co_await FadeTo(all, 1, 0.3_s).InRealTime();

    stage = AddRect(object(), "stage").object();
    CanvasGroup& things = stage->Add<CanvasGroup>();
    things.SetAlpha(0);
    Appear();
    FadeTo(things, 1, 0.3_s);
    co_await 0.5_s;
    // Held until the stage has stood for half a second, so that hasty presses don't reveal at
    // once.
    input.End();
    co_await Tap("level_tap_to_reveal");
    if (!isClosing) co_await Reveal();
    if (!isClosing) co_await Tap("level_tap_to_continue");

    input = ui().HoldInput();
    co_await FadeTo(things, 0, 0.3_s).InRealTime();
    hud.End();
    Return();
    co_await FadeTo(all, 0, 0.4_s).InRealTime();
    // Before Destroy, since the subclass still reads its own fields here.
    Returned();
    object().Destroy();
}

}   // namespace game
