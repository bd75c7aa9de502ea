/*
 * Keeps one raw speed for the simulated sky, in days a second, and the modifiers that scale it.
 * Steps, the pause and new life all write that raw speed. The latter two first put the old value
 * aside in an optional, whose presence is also the flag that the mode is on. Speed() multiplies
 * the raw speed by the modifiers at each call, so neither mode has to know of them.
 */
#include "beyond/sky/rules/SpaceTime.h"

#include "core/BigTimeSpan.h"
#include "engine/base/Lasting.h"
#include "engine/base/Log.h"
#include "text/LocalizedTime.h"
#include "text/LocalizedUiText.h"

using namespace engine;

namespace game {

namespace {

struct State {
    double speed = SpaceTime::DefaultSpeed;
    std::optional<double> beforePause, beforeNewLife;
    std::map<std::string, SpeedModifier> modifiers;
    // Points into `modifiers`; a std::map doesn't move its entries when others are added, so the
    // pointers stay valid.
    std::vector<const SpeedModifier*> installed;
};
Lasting<State> state;

bool MayPlayerSteer() {
    if (state->beforeNewLife) LogInfo("not allowed during new life");
    return !state->beforeNewLife;
}

}   // namespace

double SpaceTime::Speed() {
    double speed = state->speed;
    for (const SpeedModifier* modifier : state->installed) speed *= modifier->Enabled ? modifier->Scalar : 1;
    return speed;
}

double SpaceTime::RawSpeed() { return state->speed; }
void SpaceTime::SetRawSpeed(double speed) { state->speed = speed; }

std::string SpaceTime::SpeedText() {
    using enum LocalizedTime::Unit;
    // From the longest to the shortest, because the first unit that fits is taken.
    static constexpr std::pair<double, LocalizedTime::Unit> UNITS[] = {
        {365, Year}, {1, Day}, {1.0 / 24, Hour}, {IntervalOneMin, Minute}, {IntervalOneMin / 60, Second}};   // in days
    double speed = Speed();
    if (speed == 0) return "";
    // The last unit is left out of the search and so serves as the fallback for speeds below a
    // minute. A speed of 0.125 is at least 1/24, which gives 3 hours.
    auto unit = std::find_if(UNITS, std::end(UNITS) - 1, [=](const auto& one) { return std::abs(speed) >= one.first; });
    double count = std::nearbyint(std::abs(speed / unit->first) * 100) / 100;
    return fmt::format("{}{}/{}", speed < 0 ? "-" : "+", LocalizedTime::InWords({{count, unit->second}}),
                       localization().Get("w_sec"));
}

bool SpaceTime::StepSpeed(int sign) {
    if (!MayPlayerSteer()) return false;
    // A pause holds the speed at 0, so a step out of it starts at SlowestSpeed and not at the
    // speed from before the pause.
    Unpause(false);
    double& speed = state->speed;
    if (speed == 0) {
        speed = sign * SlowestSpeed;
    } else if ((speed > 0) != (sign > 0)) {
        // Steps against the direction halve the speed until it stands: 5 minutes, 2.5, 0, and then
        // -2.5.
        speed = std::abs(speed) <= MinAbsoluteSpeed ? 0 : speed / 2;
    } else if (std::abs(speed * 2) < MaxAbsoluteSpeed) {
        // Where doubling would reach the maximum, the speed stays as it is and the step still
        // counts as allowed.
        speed *= 2;
    }
    return true;
}

bool SpaceTime::TogglePaused() {
    if (!MayPlayerSteer()) return false;
    SetPaused(!IsPaused(), true);
    return true;
}

bool SpaceTime::IsPaused() { return state->beforePause.has_value(); }

void SpaceTime::SetPaused(bool paused, bool restoreSpeed) {
    // A second pause would overwrite the remembered speed with 0.
    if (paused == IsPaused()) return;
    if (paused) {
        state->beforePause = std::exchange(state->speed, 0);
        return;
    }
    if (restoreSpeed) state->speed = *state->beforePause;
    state->beforePause.reset();
}

SpeedModifier& SpaceTime::AllocModifier(const std::string& caption) {
    auto [modifier, isNew] = state->modifiers.try_emplace(caption);
    if (isNew && caption.empty()) LogError("SpeedModifier::ctor: null or empty setComment=''");
    if (isNew) modifier->second.Comment = caption;
    return modifier->second;
}

void SpaceTime::InstallModifier(SpeedModifier& modifier) {
    // The flag keeps a modifier from being listed twice, which would apply its factor twice.
    if (!std::exchange(modifier.wasAdded, true)) state->installed.push_back(&modifier);
}

void SpaceTime::RemoveModifier(SpeedModifier& modifier) {
    if (std::exchange(modifier.wasAdded, false)) std::erase(state->installed, &modifier);
}

void SpaceTime::EnterNewLife(double overrideTimeRate) {
    // Entering again would replace the remembered speed with that of new life.
    if (state->beforeNewLife) return LogError("EnterNewLife: already in newlife!");
    state->beforeNewLife = std::exchange(state->speed, overrideTimeRate < 0 ? NewLife_Speed : overrideTimeRate);
}

void SpaceTime::ExitNewLife() {
    if (state->beforeNewLife) state->speed = *std::exchange(state->beforeNewLife, std::nullopt);
}

bool SpaceTime::CheckIfNewLife() { return state->beforeNewLife.has_value(); }

}   // namespace game
