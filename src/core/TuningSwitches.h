#pragma once

#include "engine/base/Lock.h"

namespace game {

// The state of automated play, for the rest of the game. All are off for a player, and none is saved.
namespace TuningSwitches {

inline engine::Lasting<bool> buysAll = false;       // the tuner's buying loop runs
inline engine::Lasting<bool> isFullAuto = false;    // the tuner also sets the speed and reboots
inline engine::Lasting<bool> fastReboots = false;   // a reboot has neither sequence nor transition
inline engine::Lock isTunerThere;                   // held while there is a tuner, which may change reboots
inline bool HasFastReboots() { return isTunerThere && fastReboots; }
inline engine::Lasting<bool> isFullRunOn = false;    // an AutoSimComplete is playing
inline engine::Lasting<bool> isPanelRunOn = false;   // the tuning panel's own AutoSim is playing

}   // namespace TuningSwitches

}   // namespace game
