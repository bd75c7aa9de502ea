#pragma once

#include "rewards/rules/Reward.h"

namespace engine {
class DataFile;
}

namespace game {

// One kind of thing that a place on an event's board wins.
struct PrizeCardData {
    Reward::Kind kind;
    int amount = 0;
    std::string lootboxID = {};   // a star comes from the box of the player's series
};

// Places of an event's board that win the same.
struct SegLeaderboardRankGroup {
    std::string id, translationId;
    int breakPoint = 0;   // the worst of these places
    std::vector<PrizeCardData> rewards{};

    int AmountOf(Reward::Kind kind) const;
};

class PrizeSegments {
public:
    static const std::vector<SegLeaderboardRankGroup>& segments();   // content/tables/board_prizes.txt, the best first
    static const SegLeaderboardRankGroup& GetRankGroupForRank(int rank);   // all worse ranks belong to the last group
    static std::vector<SegLeaderboardRankGroup> Read(const engine::DataFile& file);

    // The rewards of a prize: the kinds in `first` lead, in their order; the others keep the order of the prize's list.
    static std::vector<PrizeCardData> Contents(const SegLeaderboardRankGroup& prize,
                                               std::span<const Reward::Kind> first = {});
    static void Grant(const SegLeaderboardRankGroup& prize);   // pays without a show
};

// --- For tests and tools

// The usual rewards of a board. A geode or star goes by the id of its loot box.
enum class SegLeaderboardPrizeType : int { Cubes, Logits, DarkMatter, Mutagen, Geode, Star };
std::optional<Reward::Kind> KindOf(SegLeaderboardPrizeType type);
std::string GetRewardTypeName(SegLeaderboardPrizeType type, std::string_view lootboxID = "");
std::string GetRewardTypeDesc(SegLeaderboardPrizeType type, std::string_view lootboxID = "");

}   // namespace game
