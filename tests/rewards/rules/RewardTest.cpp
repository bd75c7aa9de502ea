#include "rewards/rules/Reward.h"

#include "economy/Calculator.h"
#include "engine/net/Http.h"
#include "engine/system/DataFile.h"
#include "items/ItemLiterals.h"
#include "missions/rules/MissionContent.h"
#include "missions/rules/Prize.h"
#include "online/rules/backend/BackendGateway.h"
#include "online/rules/backend/Claims.h"
#include "rewards/rules/DailyRewards.h"
#include "rewards/rules/RedeemCodes.h"
#include "social/rules/boards/PrizeSegments.h"
#include "support/services/Online.h"

using namespace engine;
using namespace game;

namespace {

class Rewards : public Online {
protected:
    Rewards() { GoOnline(); }

    static void WinByMission(const Reward& reward) {
        const char* box = reward.kind == Reward::Kind::Geode ? "gold" : "yellow_dwarf";
        DataFile file = DataFile::Parse(
            fmt::format("chapter item_fish\n\tmission m\n\t\tprize 3 {} {}", reward.word, reward.IsBox() ? box : ""),
            "missions");
        for (MissionsV2::Chapter& chapter : MissionContent::ReadChapters(file)) ClaimPrize(chapter.missions[0]);
    }

    static void WinByRank(const Reward& reward) {
        DataFile file =
            DataFile::Parse(fmt::format("rank r\n\tcollect item_fish\n\t\tprize {} 3", reward.word), "ranks");
        Mission mission = MissionContent::ReadRanks(file).ranks[0].missions[0];
        MissionGroup group{.prizeType = mission.prizeType, .prizeID = mission.prizeID, .missions = {&mission}};
        EXPECT_NE(group.GetIcon(), nullptr);
        EXPECT_TRUE(group.ClaimPrize(true));
    }

    static void WinOnABoard(const Reward& reward) {
        DataFile file = DataFile::Parse(fmt::format("segment first 1\n\t{} 3", reward.word), "boards");
        PrizeSegments::Grant(PrizeSegments::Read(file)[0]);
    }

    static void EarnSomething(bool earns) {
        ItemInfo::FindItem("item_amino_acid").SetOwned(earns);
        Calculator::SetRateCache();
    }

    void WinInTheCalendar(const Reward& reward) {
        DailyRewards& calendar = DailyRewards::instance();
        calendar.usesWeeklySchedule = false;
        calendar.rewards = {{reward.kind, 3}};
        clock.PassUtc(86400_s);
        EarnSomething(true);   // so that an hour of income is worth something
        EXPECT_TRUE(calendar.ClaimPrize());
        EarnSomething(false);
    }

    static void WinByCode(const Reward& reward) {
        std::string reply = fmt::format(R"({{"success": true, "reward": 3, "rewardType": "{}"}})", reward.word);
        RedeemCodes::TakeReply(fmt::format("CODE {}", reward.word), {RequestResult::Success, 200, reply, ""});
    }

    void ReceiveAsAGift(const Reward& reward) {
        BackendGateway::UpdateLastActiveTime();   // the calendar's day has passed without the player
        Claims::Claim({.key = std::string(reward.word), .kind = reward.kind, .amount = 3});
        Pass(0.1);
    }

    // What the player has of it; none for what isn't counted in one place.
    static std::optional<BigNumber> Purse(const Reward& reward) {
        if (reward.GoesIntoBank()) return Calculator::bank().GetField(reward.slot);
        return reward.item ? std::optional((*reward.item)->BigOwned()) : std::nullopt;
    }
};

}   // namespace

// Whoever adds a row to the list needs to do nothing else.
TEST_F(Rewards, EachRowIsWonByMissionsOnABoardInTheCalendarByCodeAndAsAGift) {
    Reward::Kind kind{};
    int wins = 0;
    ScopedConnection granted = Grants::OnGranted.Connect([&](const Grant& grant) { wins += grant.kind == kind; });
    for (const Reward& reward : Reward::All()) {
        if (reward.isSingle) continue;
        SCOPED_TRACE(reward.word);
        EXPECT_NE(reward.Name(), "");
        EXPECT_NE(reward.Icon(), nullptr);
        kind = reward.kind;
        wins = 0;
        std::optional<BigNumber> before = Purse(reward);
        WinByMission(reward);
        WinByRank(reward);
        WinOnABoard(reward);
        WinInTheCalendar(reward);
        WinByCode(reward);
        ReceiveAsAGift(reward);
        // A code for another simulation is not spent in this one.
        bool isAtHome = reward.home == SimulationOrigin::Invalid || reward.home == SimulationOrigin::MainSimulation;
        EXPECT_EQ(wins, isAtHome ? 6 : 5);
        if (before) EXPECT_EQ(*Purse(reward), *before + 3 * wins);
    }
}

TEST_F(Rewards, StandInTheOrderOfTheirKinds) {
    for (const Reward& reward : Reward::All()) EXPECT_EQ(&Reward::Of(reward.kind), &reward) << reward.word;
}
