#pragma once

#include "engine/base/Event.h"
#include "rewards/rules/Reward.h"

namespace engine {
struct HttpResponse;
}

namespace game {

// Codes that the player types. Two words are the game's own; the redeem service says what any other brings. A reward is
// paid, recorded and saved when the answer comes, whether or not anybody still looks.
class RedeemCodes {
public:
    static constexpr double REQUEST_TIMEOUT_SECONDS = 16;
    static constexpr size_t LONGEST_CODE = 64;
    static constexpr int MOST_CURRENCY = 1'000'000;
    static constexpr const char* PROMO_PREFERENCE = "promo";

    enum class Result {
        Granted,
        Promotion,   // the promotion mode is on; the game must start anew
        Clue,        // the player has typed the word for the portal in the tree
        CodeUsed,
        Timeout,
        RateLimited,
        InternalError,
        WrongSim,
        Invalid,
    };
    struct Outcome {
        Result result;
        std::string rewardType{};   // set for Granted and WrongSim
        int reward = 0;
    };

    static std::string NormalizeCode(std::string_view typed);
    // The outcome comes at once, or with the service's answer. While one request runs, another is ignored.
    static void CheckCode(std::string_view typed);
    static bool IsRequesting();
    inline static engine::Event<const Outcome&> OnOutcome;

    // Pays what the service's reply grants for a code.
    static Outcome TakeReply(const std::string& code, const engine::HttpResponse& reply);

    static const Reward* RewardOf(std::string_view rewardType);   // null if there is none
    // The term that names the first simulation in which such a reward can be had; "" if there is none.
    static std::string_view HomeOf(std::string_view rewardType);
};

}   // namespace game
