#pragma once

namespace game {

// The deepest reset: the main simulation and its reality engine begin anew, from a converted save. The legacy protocol
// does it once, for a reward; the plain reset can be repeated and gives nothing.
//
// The running game is never changed. After a success it is no longer saved, and the caller has to leave its scene.
class MegaResetLogic {
public:
    enum class WhichReward : int { Reward_SimSpeed = 2 };
    static constexpr int MegaReset_RequiredSimLevel = 50;

    enum ErrorCode : int {
        None = 0,
        RewardUnavailable = 10,
        BackupFailed = 20,   // the save wasn't copied; the reset goes on
        WriteFailed = 40,
    };
    struct Result {
        bool success;
        int code;
        bool operator==(const Result&) const = default;
    };

    enum class State { Locked, Unlocked, AlreadyClaimed };
    static State PickCorrectState();
    static bool IsRewardAvailable(WhichReward reward = WhichReward::Reward_SimSpeed);
    static bool IsLegacyProtocolInitialized() { return !IsRewardAvailable(); }

    static Result PerformLegacyProtocol(WhichReward reward = WhichReward::Reward_SimSpeed);
    static Result PerformMainSimulationReset();
    // How the last reset for nothing went: 0 and "" if all was well.
    inline static engine::Lasting<int> lastResetErrorCode = None;
    inline static engine::Lasting<std::string> lastResetErrorMessage;

    // True from the legacy protocol until the player has been told of its reward.
    inline static engine::Lasting<bool> didJustMegaReset = false;
    // Called at each start: the legacy protocol counts as a reset.
    static void TryHandleIfJustInitializedLegacyProtocol();

    // Fills "{2}" with the level that the legacy protocol asks for.
    static std::string ReplaceMegaResetText(const std::string& text);
};

}   // namespace game
