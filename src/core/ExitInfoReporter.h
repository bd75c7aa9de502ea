#pragma once

namespace game {

// Reports how earlier processes of the game ended, each once: all as breadcrumbs, the serious ones to analytics. Linux
// keeps no such records.
class ExitInfoReporter {
public:
    // The arguments are the notes of the last run about itself. Only the first call of a run does anything.
    static void CheckOnce(std::string_view prevState, std::string_view prevLastPoint);
};

}   // namespace game
