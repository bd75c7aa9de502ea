#pragma once

#include "text/CurrencyTexts.h"

namespace game {

// Places of an event's board that win the same.
struct SegLeaderboardRankGroup {
    std::string id, translationId;
    int breakPoint = 0;   // the worst of these places
    int logitsReward = 0, cubesReward = 0, mutagenReward = 0, darkMatterReward = 0;
    std::string geodeID = {}, starID = {};
    int geodeAmt = 0, starAmt = 0;
};

// One kind of reward in a prize.
struct PrizeCardData {
    SegLeaderboardPrizeType rewardType;
    int amount = 0;
    std::string lootboxID = {};   // a star's id depends on the player's series
};

class PrizeSegments {
public:
    static const std::vector<SegLeaderboardRankGroup>& segments();   // content/tables/board_prizes.txt, the best first
    static const SegLeaderboardRankGroup& GetRankGroupForRank(int rank);   // the last takes all that are worse

    // The rewards of these kinds in a prize, in this order. Without `kinds`, all that lists show.
    static std::vector<PrizeCardData> Contents(const SegLeaderboardRankGroup& prize,
                                               std::span<const SegLeaderboardPrizeType> kinds = {});
    static void Grant(const SegLeaderboardRankGroup& prize);   // without a show
};

}   // namespace game
