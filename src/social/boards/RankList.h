#pragma once

#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "online/rules/backend/BackendTypes.h"

namespace game {

class ScrollRectDashboard;
struct FriendLeaderboardData;

// What one row of a board says. A column without a text takes no room.
struct RankRowData {
    std::string playerId, name;   // the name as its player wrote it
    std::optional<std::string> avatar;
    std::string rank, level, score;
    bool isPlayer = false;
    bool opensCard = true;

    static RankRowData SetUpSimScore(const FriendLeaderboardData& entry);
    static RankRowData SetUpSimScoreFriend(const FriendLeaderboardData& entry);
    static RankRowData SetupRPScore(const PlayerLeaderboardEntry& entry);
    // A row of the board of friends in an event.
    static RankRowData SetupLeaderboardDisplay(const PlayerLeaderboardEntry& entry);

    // --- For tests and tools

    // The player's own row, with their time in an event.
    static RankRowData SetupEventMissionTimes(int rank, std::string name, int negatedSeconds);
};

// The row of all boards. It is pressed by "row " and the name, and opens its player's card.
class RankRow final : public engine::Component {
public:
    static constexpr float HEIGHT = 41, PITCH = 45;

    static RankRow& AddTo(engine::SceneObject& parent);
    void Show(const RankRowData& data);

    engine::Label *txtRank = nullptr, *txtPlayer = nullptr, *txtLevel = nullptr, *txtScore = nullptr;
    engine::Image *bg = nullptr, *avatar = nullptr;

private:
    std::string cardOf;
};

// A list of RankRows, of which only those exist that can be seen.
class RankList final : public engine::Component {
public:
    static RankList& AddTo(engine::SceneObject& parent);   // the list takes the height that is left

    void SetRows(std::vector<RankRowData> newRows);   // also scrolls to the first row
    const std::vector<RankRowData>& Rows() const { return rows; }
    void CenterScrollOn(size_t row);

    ScrollRectDashboard* scroll = nullptr;
    engine::SceneObject* footer = nullptr;   // a column below the last row

    void OnAfterFrame() override;

private:
    std::vector<RankRowData> rows;
    engine::SceneObject* holder = nullptr;

    struct Slot {
        RankRow* widget;
        std::optional<size_t> row;
    };
    std::vector<Slot> pool;
    std::optional<float> wantedPosition;
};

}   // namespace game
