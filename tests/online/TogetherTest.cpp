#include <future>

#include "core/PlayerPrefsUtil.h"
#include "core/Settings.h"
#include "online/rules/together/ClickTest.h"
#include "online/rules/together/Rock.h"
#include "online/rules/together/ServerVoteEvent.h"
#include "support/Stage.h"
#include "support/services/LoopbackService.h"

using namespace engine;
using namespace game;
using namespace testing;
using Server::ClickTest;
using Server::Rock;

namespace {

using Texts = std::vector<std::string>;
using Together = Stage;

TEST_F(Together, TheRockSendsAFullBatchAtOnceAndASingleTapLater) {
    LoopbackSocket server([](const std::string& text) {
        if (text.find("getsettings") == text.npos) return Texts{};
        return Texts{
            "_getsettings{broken",
            R"(_getsettings{"clickBatchSendRate": 2, "pollRate": 0, "totalClicks": 100, "maxClicksPerSecond": 10})"};
    });
    OverrideSetting("live_websocket_host", server.Url());
    PlayerPrefsUtil::SetString("serverUserId", "7");
    Rock::Connect();
    WaitForNetwork([] { return Rock::settings->has_value(); });

    auto play = [](int taps, int frames) {
        for (int i = 0; i < taps; ++i) Rock::Click();
        for (int i = 0; i < frames; ++i) Rock::Update(0.125);
        return Rock::taps->batch.Count();
    };
    EXPECT_EQ(play(19, 1), 19);
    EXPECT_EQ(play(1, 1), 0);
    EXPECT_EQ(play(1, 16), 1);
    EXPECT_EQ(play(0, 2), 0);
    server.Send("_clicks500");
    WaitForNetwork([&] { return server.Received().size() == 3 && Rock::taps->totalGlobalClicks == 500; });
    EXPECT_THAT(server.Received(), ElementsAre(R"({"action":"getsettings","userId":"7"})",
                                               R"({"action":"clicks","userId":"7","clicks":20})",
                                               R"({"action":"clicks","userId":"7","clicks":1})"));
    EXPECT_EQ(Rock::taps->localTotalClicks, 121);
    Rock::Disconnect();
}

TEST_F(Together, AVoteSendsNoMoreThanItsLimitAndSurvivesOddReplies) {
    LoopbackSocket server([](const std::string& text) {
        if (text.find("getvotes") != text.npos) return Texts{"_v12,abc"};
        if (text.find("getsettings") == text.npos) return Texts{};
        return Texts{R"(_settings{"isActive": true, "pollRate": 100, "batchVoteSendRate": 0.001, "maxBatchedVotes": 100,
                                  "endDate": 4e9, "votes2": 5, "matchName": "a_vs_b"})"};
    });
    OverrideSetting("live_vote_host", server.Url());
    auto& vote = scene.Add("vote").Add<ServerVoteEvent>();
    for (int i = 0; i < 250; ++i) vote.Vote(0);
    WaitForNetwork([&] { return vote.IsMatchActive(); });
    EXPECT_EQ(PlayerPrefsUtil::GetString(ServerVoteEvent::MATCH_NAME_KEY), "a_vs_b");

    Pass(0.4);
    WaitForNetwork([&] { return vote.Votes(1) == 0; });
    EXPECT_EQ(vote.Votes(0), 262) << "the server's rate is held to half a second";
    Pass(0.2);
    WaitForNetwork([&] { return server.Received().size() == 3; });
    EXPECT_THAT(server.Received(),
                ElementsAre(R"({"event":"vote1","action":"getsettings"})", R"({"event":"vote1","action":"getvotes"})",
                            R"({"event":"vote1","action":"vote","v1":100,"v2":0})"));
    EXPECT_EQ(vote.Votes(0), 12);
}

TEST_F(Together, TapsDuringASlowPostGoWithTheNextAndAMissingTotalEndsThePolls) {
    LoopbackService service;
    std::promise<void> release;
    service.On("GET", "/dev/clicktest", [](const LoopbackService::Request& request) -> LoopbackService::Reply {
        if (request.query.empty()) return {.status = 404};
        return {.body = R"({"clickBatchSendRate": 1, "pollRate": 1, "totalClicks": 40})"};
    });
    service.On("POST", "/dev/clicktest", [released = release.get_future().share()](const LoopbackService::Request&) {
        released.wait();
        return LoopbackService::Reply{.body = "ok"};
    });
    OverrideSetting("live_api_host", service.Url());
    auto sent = [&](std::string_view method) {
        Texts bodies;
        for (const auto& request : service.Requests()) {
            if (request.method == method) bodies.push_back(request.body);
        }
        return bodies;
    };
    for (int starts = 0; starts < 2; ++starts) {
        ClickTest::BeginClickTestLiveOp("a b");
        WaitForNetwork();
    }
    size_t gets = sent("GET").size();

    for (int i = 0; i < 2; ++i) ClickTest::Click();
    Pass(1.1);
    for (int i = 0; i < 3; ++i) ClickTest::Click();
    release.set_value();
    WaitForNetwork([] { return ClickTest::taps->batch.Count() == 3; });
    Pass(1.1);
    WaitForNetwork([] { return ClickTest::taps->batch.Count() == 0; });
    EXPECT_THAT(sent("POST"), ElementsAre("a b,2", "a b,3"));
    EXPECT_EQ(sent("GET").size(), gets);
    EXPECT_EQ(ClickTest::taps->localTotalClicks, 45);
}

}   // namespace
