#pragma once

#include <map>
#include <string>

namespace game {

// Whether everything can be had, asked at the end of a play-through: what its player never had is named. `firstHad` has
// the ids of what they had in earlier runs. A player who saves all Varadodiz and logits could pay for each single thing
// of the stores by then, and needn't have what waits for one of these.
void ExpectEverythingWithinReach(const std::map<std::string, double>& firstHad);

}   // namespace game
