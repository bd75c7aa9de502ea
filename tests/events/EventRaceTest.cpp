#include "events/rules/EventRace.h"

#include "social/rules/profile/Friends.h"
#include "support/services/AmongOthers.h"

namespace game {
namespace {

using namespace engine;

// The player races a friend, who is still under way.
class EventRaceWithAFriend : public AmongOthers {
protected:
    void Race(const std::string& event) {
        std::string id;
        AtService([&](HomeService& service) {
            id = Join(service, "Grace");
            service.Serve(EventScoreRequest{
                .score = 20, .group = 11, .board = "evt_seg_board_" + event, .stats = {{"evt_prog", 1}}});
        });
        Friends::AddFriend(Friends::FriendIdType::PlayerId, id, false, false);
        Score(10);
        Pass(2);
    }
    void Finish(double seconds) {
        Missions().missionGroups.back().missions.front()->timeToComplete = seconds;
        ClaimUpTo("");
    }
    static double Logits() { return Item("stat_durire").owned(); }
};

TEST_F(EventRaceWithAFriend, ThePrizeWaitsAndIsPaidOnceHoweverTheGameIsClosed) {
    for (double untilKilled : {0.5, 3.5, 8.0}) {
        SCOPED_TRACE(untilKilled);
        StartRules("tea");
        Race("tea");
        Finish(7500.7);
        Pass(untilKilled);
        for (bool isPaid : {false, true}) {
            Kill();
            GoOnline();
            Pass(3);
            Enter();
            Pass(8);
            EXPECT_EQ((*EventRace::assistant)->mission_final, -7500);
            EXPECT_EQ(EventRace::PlaceToReward(), isPaid ? 0 : 1);
            double before = Logits();
            EXPECT_EQ(EventRace::GiveRacePrize(), isPaid ? 0 : 25);
            EXPECT_EQ(Logits(), before + (isPaid ? 0 : 25));
        }
    }
}

TEST_F(EventRaceWithAFriend, AFailureOfTheServiceCostsNeitherTheTimeNorThePlace) {
    StartRules("tea");
    Race("tea");
    ExpectError("The service was told to fail");
    Trouble("UpdatePlayerStatistics", {.error = BackendErrorCode::ConnectionError});
    Finish(7500);
    Pass(8);
    EndTrouble();
    Simulation::Start(SimulationOrigin::MainSimulation);
    Enter();
    Pass(8);
    EXPECT_EQ(EventRace::PlaceToReward(), 1);
    KillAndEnter();
    Pass(2);
    EXPECT_EQ((*EventRace::assistant)->mission_final, -7500);
}

TEST_F(EventRaceWithAFriend, AnEndedEventPaysItsPrizeAndTheNextOneHasItsOwnRace) {
    StartRules("tea");
    Race("tea");
    Finish(7500);
    Pass(8);
    double before = Logits();
    Simulation::Start(SimulationOrigin::MainSimulation);
    clock.PassUtc(Duration::Seconds(7 * 86400));
    PassUntil(
        [] { return LteServer::state() == LteServer::EventServerState::ACTIVE && LteServer::lte()->id != "tea"; });
    Pass(2);
    EXPECT_EQ(Logits(), before + 25);
    EXPECT_EQ(EventRace::PlaceToReward(), 0);

    std::string next = LteServer::lte()->id;
    Enter();
    Pass(2);
    Race(next);
    Finish(900);
    Pass(8);
    EXPECT_EQ((*EventRace::assistant)->mission_final, -900);
    EXPECT_EQ(EventRace::PlaceToReward(), 1);
}

}   // namespace
}   // namespace game
