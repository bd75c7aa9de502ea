#pragma once

#include <map>
#include <string>

namespace game {

// What the player hears, and what they can do. A show gives all of it back.
std::map<std::string, double> Surroundings();

}   // namespace game
