// Nanobots, which tap and buy for the player, and the assistants that came before them.

#include "automation/rules/AssistantGroup.h"
#include "automation/rules/AutomationManager.h"
#include "automation/rules/BoostTimerManager.h"
#include "core/PlayerPrefsUtil.h"
#include "core/Room.h"
#include "engine/base/Clocks.h"

namespace game {

namespace {

struct Workers {
    AutomationManager fleet;
    AutoTapper autoTapper;
};
std::optional<Workers> workers;

void Start(Simulation&) {
    AssistantGroup::managerMode = ASSISTANT_MODE::EARNER;
    workers.emplace();
    boostTimer().Setup();
}

// The fleet works for what the run has left, before the timer takes this step off it.
void Step(double seconds) {
    if (!workers) return;
    workers->fleet.Step(seconds);
    double timeScale = engine::clocks().TimeScale();
    workers->autoTapper.Step(timeScale > 0 ? seconds / timeScale : seconds);
    boostTimer().Step(seconds);
}

void Close() {
    boostTimer().Store();
    PlayerPrefsUtil::Save();
}

// The timer is stored with each save, so that it is as old as the save's note of when the player was last seen.
const RegisterRoom room("nanobots", {.close = Close,
                                     .store = [](SaveFile&) { boostTimer().Store(); },
                                     .start = Start,
                                     .step = Step,
                                     .beforeReboot = [] { boostTimer().EndRun(); },
                                     .end = [] { workers.reset(); }});

}   // namespace

}   // namespace game
