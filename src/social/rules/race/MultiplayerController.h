#pragma once

#include "engine/base/Color.h"
#include "engine/base/Event.h"
#include "engine/base/Lasting.h"
#include "events/rules/EventReports.h"
#include "social/rules/profile/Activity.h"

namespace game {

class ItemInfo;
class Simulation;

// The player or a friend, as far as they have come in the event.
struct Runner {
    FriendInfo friendInfo;
    engine::Ref<ItemInfo> desireItem = {};   // what they bought last
    bool isOnBoard = false, hasNoEventPosition = true;
    int rank = -1;   // from 1, among the player and their friends; -1 without a rival, or for one who doesn't take part
    Activity::AVATAR_ACTIVE_STATE active_state = Activity::AVATAR_ACTIVE_STATE::NOT_IN_MATCH;

    int mission_final = EventReports::NO_VALUE, lastactive_timestamp = EventReports::NO_VALUE;
    int evt_prog = 0, mission_collect = 0, mission_total = 0;
    double evt_prod_cur_a = 0;
    std::optional<engine::Color> colorMain = {}, colorAlt = {};

    bool HasFinished() const { return mission_final < 0 && mission_final != EventReports::NO_VALUE; }
};

// The race of the player and their friends through an event. It reads the friends every half minute, takes of each
// statistic only its newest version, and ranks: first who has finished, by their time; then who has a place in the
// tree, and then the rest of the board, by how much they own.
class MultiplayerController {
public:
    static void Start(Simulation& simulation);   // `simulation` is an event
    static void EverySecond();
    static void End();

    static void UpdateStatsAndLogic();
    inline static engine::Event<> OnUpdated;

    static const std::vector<Runner>& assistants();   // in the order of the friends; none outside an event
    static const Runner* GetPlayerAssistant(std::string_view playerId);   // null for one who isn't among them
    static int GetNewestStatVersion(std::string_view statName);           // 0 when nobody has it

    struct Standing {
        int score = 0, challengeLevel = 1;
    };
    static Standing StandingOf(const Runner& runner);   // the runner's place on the event's board

    // A preference of this machine. Avatars are shown even if it is off.
    static bool bShowAvatars();

    // --- For tests and tools

    static void ToggleAvatarState();
};

}   // namespace game
