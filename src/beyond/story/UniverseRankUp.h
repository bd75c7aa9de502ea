#pragma once

#include "beyond/rules/Beyond.h"
#include "engine/scene/Component.h"
#include "rewards/rules/PrizeQueue.h"
#include "ui/UIManager.h"

namespace game {

class CameraHandlerTarget;
class UniverseRankUpCutsceneOverride;

// The long shows of the Beyond: the flight out of a universe into the next, and the two pieces of story in the last
// rank. What they show has been applied and saved before they begin.
class UniverseRankUp final : public engine::Component {
public:
    static constexpr float beyondRankUpZoomDuration = 9;   // in seconds

    bool IsRunning() const { return running.IsRunning(); }

    // With `showRankDebug`, the flight of that rank is shown and nothing changes.
    void TriggerBeyondUniverseRankUp(int showRankDebug = -1);
    void TellRestOf(const Beyond::Passage& passage);   // what the player hasn't seen of a flight that was cut off
    // Plays the cutscene that is due, if there is one: next, or at once as the end of the show that has hidden the HUD.
    void PlayBeyondCutscene(const ItemInfo& completed, HudHold hud = {});

    void OnCreate() override;

    // --- For tests and tools

    engine::Routine WarpVortexCR(engine::Duration duration, float targetAngle);

private:
    engine::Routine BeyondExtinctionCR(Beyond::Passage passage, PrizeQueue::Hold star);
    engine::Routine Fly(Beyond::Passage passage);
    engine::Routine ZoomOut(int rank, UniverseRankUpCutsceneOverride* differences);
    engine::Routine TellRest(Beyond::Passage passage);
    engine::Routine TellCheckpoint(int rank);
    engine::Routine ShowPrizes(PrizeQueue::Hold star, int prestigeLevel);
    engine::Routine ShowPrestigeCardProgress(int level);
    engine::Routine TellLastRank(Beyond::Cutscene cutscene, HudHold hud);

    engine::RoutineHandle running;
};

}   // namespace game
