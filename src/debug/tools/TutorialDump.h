#pragma once

namespace game {

class Tutorial;

// Logs where each tutorial of the scene stands, and the flags and preferences that decide that.
void LogTutorialState();
std::string TutorialStartedFlags(const Tutorial& tutorial);   // "ftue_first_tut_started=1"

}   // namespace game
