/*
 * Puts other players beside the one who plays, for tests of the leaderboard and its prizes. Work
 * for the others goes through the home link and runs in a transaction on the service, while the
 * test lets frames pass until the answer is there. Within such work, a player must join before
 * posting a level, because the service acts for its current caller.
 */
#pragma once

#include "engine/canvas/TextField.h"
#include "online/rules/backend/SimLevel.h"
#include "online/rules/home/HomeService.h"
#include "social/rules/boards/SegmentedLeaderboardManager.h"
#include "social/rules/boards/SegmentedLeaderboardPrizeCheck.h"
#include "support/looks/Words.h"
#include "support/worlds/InEvent.h"
#include "ui/UIManager.h"

namespace game {

// The whole game, on a service file that other players use too.
class AmongOthers : public InEvent {
protected:
    AmongOthers() {
        engine::WriteFile(folder / "settings.txt",
                          fmt::format("service_file \"{}\"", (folder / "service.db").string()));
    }

    static SegmentedLeaderboardManager& Board() { return *SegmentedLeaderboardManager::instance(); }
    static SegmentedLeaderboardPrizeCheck& Prize() { return *SegmentedLeaderboardPrizeCheck::instance(); }

    // Does at the service what the games of other players would ask of it.
    void AtService(std::function<void(HomeService&)> work) {
        // The callbacks hold references to these locals, so the function mustn't return before the
        // answer. An error also sets the flag, so that a failed request ends the wait as well as
        // failing the test.
        bool isDone = false;
        HomeLink::Send({"others", "", engine::Duration::Seconds(60),
                        [&](HomeService& service) { service.Transact([&] { work(service); }); },
                        [&](const std::optional<BackendError>& error) {
                            EXPECT_FALSE(error) << error->Message;
                            isDone = true;
                        }});
        PassUntil([&] { return isDone; });
    }

    // Logs another player in, who is the service's caller from then on. Answers their id.
    static std::string Join(HomeService& service, const std::string& name) {
        // The login id is made from the name, so the same name gives the same login again. The
        // caller must be set before the display name is, or the name would go to whoever called
        // before.
        service.caller = service.Serve(LoginWithCustomIdRequest{"the secret of " + name, true}).PlayerId;
        service.Serve(UpdateUserTitleDisplayNameRequest{.DisplayName = name});
        return service.caller;
    }

    // Posts for the service's present caller.
    static void PostLevel(HomeService& service, int level, const std::string& metadata) {
        EntityStatistic statistic = SimLevel::OwnStatistic(BigNumber(1, level), level);
        statistic.Metadata = metadata;
        service.Serve(UpdateStatisticsRequest{.Statistics = {statistic}});
    }

    void Score(int points) {
        Board().IncreaseEventScore(points);
        // Readiness is asked first, so that the player's row isn't read before the board has it.
        // Then the row must show the same score as the board's own count.
        PassUntil([] { return Board().IsReady() && Board().myInfo->score == Board().GetScore(); });
    }

    // Takes the last text field among the panels, so at least one must exist.
    static engine::TextField& Field() { return *ui().GetPanelContainer().GetAllInChildren<engine::TextField>().back(); }
};

}   // namespace game
