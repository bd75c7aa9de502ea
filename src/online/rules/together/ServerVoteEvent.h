#pragma once

#include "engine/scene/Component.h"
#include "online/rules/together/LiveSession.h"
#include "online/rules/together/TapBatch.h"

namespace game {

// A match in which all players tap for one of two candidates. It is connected to the service of the setting
// "live_vote_host" while it is enabled.
class ServerVoteEvent final : public engine::Component {
public:
    static constexpr const char* MATCH_NAME_KEY = "eventVoteMatchName";   // the last match that this machine has seen

    struct Settings {
        bool isActive = false;   // while true, the totals are asked for
        double pollRate = 0, batchVoteSendRate = 0, maxBatchedVotes = 0;
        engine::TimePoint endDate;
        std::string matchName;
        std::array<std::string, 2> candidates;
        std::array<double, 2> votes{};
    };

    static bool IsSetUp() { return !Url().empty(); }
    bool isConnected() const { return session.IsAlive(); }

    const std::optional<Settings>& Match() const { return settings; }   // none until the server has told of a match
    bool IsMatchActive() const;                                         // the match hasn't ended yet
    // Candidates are 0 and 1. The player's own taps count before they are sent.
    double Votes(size_t candidate) const;
    void Vote(size_t candidate) { batches.at(candidate).Add(); }

    engine::Event<> onGotVoteSettings, onGotVotes;
    engine::Event<const std::string&> onWebsocketError;

    void OnCreate() override;
    void OnEnable() override;
    void OnFixedStep() override;
    void OnDisable() override { session.Disconnect(); }

private:
    static std::string Url();
    void HearSettings(std::string_view text);
    void HearVotes(std::string_view text);
    void PostBatchedClicks();

    LiveSession session;
    std::optional<Settings> settings;
    std::array<TapBatch, 2> batches;
    Interval polling, posting;
};

}   // namespace game
