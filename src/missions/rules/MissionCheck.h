#pragma once

namespace MissionsV2 {
struct Unit;
}

namespace game {

// Reports, with file and line, what would leave a player stuck or a save misread. The items of the main simulation
// must be registered. Answers how many faults there are.
int CheckMissions(const MissionsV2::Unit& unit);

}   // namespace game
