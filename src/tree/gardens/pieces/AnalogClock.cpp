/*
 * Turns the hands of a clock to the player's local time in every fixed step and, for one clock,
 * strikes the hour. OnFixedStep works out hour and minute, SetTime turns the hands, and the clock
 * held in masterClock goes on to ChimeBell when the minute is 0. The registration at the end
 * builds the tower and hands its parts to the clock.
 */
#include "tree/gardens/pieces/AnalogClock.h"

#include "core/GameController.h"
#include "engine/base/Clocks.h"
#include "engine/motion/Turns.h"
#include "engine/render/Particles.h"
#include "items/Achievement.h"
#include "presentation/audio/AudioController.h"
#include "tree/gardens/life/GardenObject.h"
#include "tree/gardens/pieces/PieceParts.h"
#include "tree/gardens/pieces/SecretParts.h"

using namespace engine;

namespace game {

void AnalogClock::OnStart() {
    if (!masterClock && object().GetInParents<GardenObject>()) masterClock = this;
}

void AnalogClock::OnFixedStep() {
    if (!useSystemTime) return SetTime(testHour, testMinute);
    // Whole minutes of local time: 50,000 s gives 833 minutes, so 13 hours and 53 minutes.
    auto minutes = int64_t(clocks().Local().UnixSeconds() / 60);
    SetTime(int(minutes / 60 % 24), int(minutes % 60));
}

void AnalogClock::SetTime(int hour24, int minute) {
    if (!hourHand || !minuteHand) return;
    int hour12 = std::clamp(hour24, 0, 23) % 12;
    auto shownMinute = float(std::clamp(minute, 0, 59));
    // A minute is 6 degrees and an hour 30, counted backwards. With no offset, 15:30 puts the
    // minute hand at -180 and the hour hand at -105, halfway between three and four.
    ApplyLocalRotation(*minuteHand, handAngleOffset - 6 * shownMinute);
    ApplyLocalRotation(*hourHand, handAngleOffset - 30 * (shownMinute / 60 + float(hour12)));
    if (masterClock != this) return;
    if (minute > 0) rungThisHour = false;
    else if (!rungThisHour) ChimeBell(hour12);
}

void AnalogClock::ForceChime() {
    testMinute = 0;
    SetTime(++testHour, 0);
}

void AnalogClock::ApplyLocalRotation(SceneObject& hand, float angle) const {
    Vector3 angles(0);
    angles[int(rotationAxis)] = angle;
    hand.SetRotation(Euler(angles));
}

void AnalogClock::ChimeBell(int hour12) {
    constexpr float FIRST_STROKE = 17, BETWEEN_STROKES = 3;
    // Leaves rungThisHour false, so a player who arrives later in the same minute still hears the
    // bell.
    if (GameController::currentViewID != GameViewID::GARDEN_ATOMIC) return;
    Achievement::Mark("achievement_big_ben");
    rungThisHour = true;
    AudioController& audio = AudioController::getSingleton();
    sfxHandles = {audio.PlaySfx("Big Ben Chime"_sound)};
    if (soundWaves) soundWaves->Play();
    for (int stroke = 0; stroke < (hour12 == 0 ? 12 : hour12); ++stroke) {
        float delay = FIRST_STROKE + BETWEEN_STROKES * float(stroke);
        sfxHandles.push_back(audio.PlaySfx("Big Ben Hour Bong"_sound, 1, 1, delay));
        CallLater(*this, Duration::Seconds(delay), [this] { PlayBurst(); });
    }
}

void AnalogClock::PlayBurst() const {
    if (!burstWaves) return;
    burstWaves->Stop();
    burstWaves->Play();
}

void AnalogClock::OnDisable() {
    // At twelve the last stroke is planned 17 + 11 * 3 = 50 seconds ahead, so a clock that is
    // hidden must drop the sounds and bursts still to come.
    CancelTweens(object());
    for (SfxHandle& sound : std::exchange(sfxHandles, {})) sound.Cancel();
}

// The hands turn clockwise for a viewer who looks along z, so the tower's figure is turned round.
static const RegisterPiece clockTower("clock_tower", {"garden/clock_tower"}, [](SceneObject& tower) {
    SceneObject& figure = AddSized(tower, "garden/clock_tower");
    figure.SetRotation(Euler({0, 180, 0}));
    AnalogClock& clock = tower.Add<AnalogClock>();
    clock.hourHand = figure.FindDescendant("hour");
    clock.minuteHand = figure.FindDescendant("minute");
    clock.rotationAxis = AnalogClock::RotationAxis::Z;
    clock.burstWaves = AddSparks(tower, "strokes", Color::Hex(0xffe08a), 60, 0.7f);
    clock.soundWaves = AddSparks(tower, "chime", Color::Hex(0xfff1c4), 0, 0.35f);
    clock.soundWaves->rate = 14;
    // The chime's sparks end before the first stroke at 17 seconds.
    clock.soundWaves->duration = 16;
    for (ParticleSystem* waves : {clock.burstWaves.Get(), clock.soundWaves.Get()})
        waves->object().SetPosition({0, 0.8f, 0});
});

}   // namespace game
