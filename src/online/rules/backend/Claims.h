#pragma once

#include "engine/base/Event.h"
#include "online/rules/backend/BackendTypes.h"
#include "rewards/rules/Reward.h"

namespace game {

// A gift that the backend must know as taken before it is paid.
struct Gift {
    enum class Mark {
        PlayerData,   // marked by a key of the player's data, which then reads "1"
        Statistic,    // marked by a statistic, which then reads 0
    };

    Mark mark = Mark::PlayerData;
    std::string key;
    Reward::Kind kind = Reward::Kind::Varadodiz;
    int amount = 0;
    std::string source = {};   // for analytics, which isn't told of a gift without one
};

// Pays each Gift exactly once, whenever the game is stopped. A claim is noted in the save, then marked at the backend,
// then paid while the note is dropped. A note that is still there at the next login is paid if the mark was made.
class Claims {
public:
    // The answer comes when the gift is paid. A second claim of one that is under way fails. `alsoWritten` goes into
    // the player's data together with a mark there.
    static void Claim(Gift gift, Answer<Gift> answer = {}, TextsByKey alsoWritten = {});
    static void SettleOpenClaims();

    inline static engine::Event<const Gift&> OnPaid;
};

}   // namespace game
