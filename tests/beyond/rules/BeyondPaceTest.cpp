#include "beyond/rules/Constellations.h"
#include "beyond/rules/DispatchManager.h"
#include "support/AmongTheStars.h"
#include "support/SomebodyWhoLooksIn.h"

using namespace game;

namespace {

// What they do besides: rank up, light stars, and keep their slots busy with missions that are back by the next visit.
class Stargazer : public SomebodyWhoLooksIn {
public:
    Stargazer() {
        alsoDoes = [this] {
            for (ItemInfo* bar : Bars::All())
                if (Bars::HasRankUp(*bar)) Beyond::ApplyRankUps(*bar);
            TendMissions();
            for (ItemInfo* figure : Constellations::All())
                if (Constellations::Fragments() > 0 && !figure->locked()) Constellations::Light(*figure, 1);
            if (Beyond::IsRankDone() && ItemInfo::GetCurrentRank() < Beyond::LAST_RANK) Beyond::RankUp();
        };
    }

private:
    void TendMissions() {
        DispatchManager::SkipAheadNodes(secondsPassed - std::exchange(lastLook, secondsPassed));
        for (ItemInfo* mission : DispatchManager::All()) DispatchManager::GiveDispatchReward(*mission);
        int slot = DispatchManager::GetFreeSlotIndex();
        if (ItemInfo* next = slot < 0 ? nullptr : Choose()) DispatchManager::StartMission(*next, slot);
    }

    static bool IsAskedFor(const ItemInfo& candidate) {
        using enum DispatchReward::RewardType;
        DispatchReward::RewardType brings = GetDispatchRewards(candidate).front().rewardType;
        std::string_view id = brings == ENERGY      ? "stat_energy"
                              : brings == SENTIENCE ? "stat_sentience"
                                                    : candidate.type.c_str();
        return std::ranges::any_of(MissionController::GetMissionController()->missions(),
                                   [&](const Mission& goal) { return !goal.complete && goal.reqItemId.Id() == id; });
    }

    ItemInfo* Choose() {
        std::vector<ItemInfo*> open;
        for (int tab = 0; tab <= int(DispatchManager::Tab::Lootboxes); ++tab) {
            std::vector<ItemInfo*> listed = DispatchManager::Selectable(DispatchManager::Tab(tab));
            std::erase_if(listed, [](ItemInfo* mission) { return DispatchManager::DurationOf(*mission) > 5.5 * 3600; });
            for (ItemInfo* mission : listed)
                if (IsAskedFor(*mission)) return mission;
            if (!listed.empty()) open.push_back(listed[turn / 7 % listed.size()]);
        }
        return open.empty() ? nullptr : open[turn++ % open.size()];
    }

    double lastLook = 0;
    size_t turn = 0;
};

}   // namespace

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
