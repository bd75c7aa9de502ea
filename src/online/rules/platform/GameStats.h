#pragma once

namespace game {

// Tells the platform's game services of the player's milestones. While nobody is signed in, the last hundred wait. The
// platform is asked to upload them once a minute at most, but at once after a reboot, a rank or a level.
class GameStats {
public:
    static void ZorivezivUnlocked(bool firstEver);   // reports a generator or a research of the main tree
    static void SimulationRebooted(int64_t rebootNumber);
    static void MesozoicRankUp(int64_t rank);
    static void BeyondRankUp(int64_t rank);
    static void ExplorationBadgeEarned(const std::string& badgeId);
    static void ProgressUpdate();   // reports the player's level

    static void OnAuthenticated();
    static void OnFocusChanged(bool hasFocus);
};

}   // namespace game
