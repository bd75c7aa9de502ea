#pragma once

namespace game {

// A value of content/settings.txt, or of the player's own "settings.txt" over it; "" if neither has it.
const std::string& Setting(std::string_view name);
void OverrideSetting(std::string name, std::string value);   // holds until the program ends

}   // namespace game
