#pragma once

#include "engine/base/Lock.h"

namespace game {

// What the rest of the game asks about automated play. All are off for a player, and none is saved.
namespace TuningSwitches {

inline engine::Lasting<bool> buysAll = false;       // the tuner's buying loop runs
inline engine::Lasting<bool> isFullAuto = false;    // it also sets the speed and reboots
inline engine::Lasting<bool> fastReboots = false;   // a reboot has neither sequence nor transition
inline engine::Lock isTunerThere;                   // without one, the player's reboots are what they always were
inline bool HasFastReboots() { return isTunerThere && fastReboots; }
inline engine::Lasting<bool> isFullRunOn = false;    // an AutoSimComplete is playing
inline engine::Lasting<bool> isPanelRunOn = false;   // the tuning panel's own AutoSim is playing

}   // namespace TuningSwitches

}   // namespace game
