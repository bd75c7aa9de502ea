#pragma once

// The time chambers that automated play waits for before it reboots. Those for metabits and knowledge count only once
// their limit was raised.
namespace game {

// The ticks that the longest of them holds; none without a chamber.
std::optional<double> LongestOwnedTimeChamberTicks();
// All chambers fill at the same pace, so when the longest is full, all are. False without a chamber.
bool AreLongestOwnedTimeChambersMaxed();

}   // namespace game
