#include "support/players/Stargazer.h"
#include "support/worlds/AmongTheStars.h"

using namespace game;

using PlayThroughTheBeyond = AmongTheStars;

TEST_F(PlayThroughTheBeyond, EachRankTakesItsDaysAndTheLastEndsAtTheLimit) {
    constexpr double FROM_RANK_2[] = {0.62, 3.5, 4, 4, 8.3, 5.4, 5.3, 5.1, 5, 10.7, 4.5, 3, 2.5, 3.1, 1, 1};
    StartRules();
    Stargazer player;
    ASSERT_TRUE(player.Play(300, [] { return ItemInfo::GetCurrentRank() == 2; }));

    for (int rank = 2; rank <= Beyond::LAST_RANK; ++rank) {
        bool isEarly = rank - 2 < std::ssize(FROM_RANK_2);
        double least = isEarly ? FROM_RANK_2[rank - 2] / 2 : 1, most = isEarly ? FROM_RANK_2[rank - 2] * 2 : 5;
        double began = player.Days();
        auto isLeft = [&] {
            return ItemInfo::GetCurrentRank() > rank || Item("s_limit_of_knowledge").OwnsAnyAmountOf();
        };
        ASSERT_TRUE(player.LiveUntil(isLeft, most)) << "rank " << rank;
        EXPECT_GE(player.Days() - began, least) << "rank " << rank;
        RecordProperty(fmt::format("rank {}", rank), fmt::format("{:.2f}", player.Days() - began));
    }
}
