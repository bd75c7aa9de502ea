#pragma once

#include "online/rules/backend/BackendTypes.h"

namespace game {

class Database;

// The values of one statistic at the home service, best first. Of two equal values, the one that was reached first
// stands higher.
class Board {
public:
    enum class Kind { Statistic, Entity };
    using Merit = std::array<int64_t, 3>;   // higher is better; the first part counts most

    struct Entry {
        PlayerProfile player;   // the profile without its statistics
        std::vector<std::string> scores;
        std::string metadata;
        int position = 0;   // from 0
    };

    Board(Database& database, Kind kind, std::string_view name);

    int Version() const { return version; }
    std::optional<Entry> Find(const std::string& playerId) const;   // the entry's position isn't filled in
    std::vector<Entry> Page(int start, int count) const;
    std::vector<Entry> Around(const std::string& playerId, int count) const;
    std::vector<Entry> OfFriends(const std::string& playerId) const;   // with the player; ranked among themselves
    int Count() const;
    int PositionOf(const std::string& playerId) const;

    void Write(const std::string& playerId, Merit merit, const std::vector<std::string>& scores,
               std::string_view metadata, engine::TimePoint now);
    void Remove(const std::string& playerId);
    // Takes away what was reached at another time. Scores of this time that an earlier call has taken away come back:
    // the clock was wrong then.
    void KeepOnly(engine::TimePoint begin, engine::TimePoint end);

private:
    std::vector<Entry> Select(std::string_view which, const auto&... values) const;
    void Create();

    Database& database;
    Kind kind;
    std::string name;
    int64_t id = 0;   // 0 until something is written
    int version = 0;
};

}   // namespace game
