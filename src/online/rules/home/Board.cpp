#include "online/rules/home/Board.h"

#include "engine/base/Text.h"
#include "online/rules/home/Database.h"

namespace game {

using namespace engine;

namespace {

// The index "ranking" has the rows of a board in this order, so neighbours are found without counting up to them.
constexpr const char* RANK = "rank1, rank2, rank3, reached, player";
constexpr const char* RANK_BACKWARDS = "rank1 DESC, rank2 DESC, rank3 DESC, reached DESC, player DESC";

// A condition for the rows that stand before ('<') or behind ('>') the row of the player ?2.
std::string Beside(char side) {
    return fmt::format("({0}) {1} (SELECT {0} FROM scores WHERE board = ?1 AND player = ?2)", RANK, side);
}

std::vector<Board::Entry> Numbered(std::vector<Board::Entry> entries, int first) {
    for (Board::Entry& entry : entries) entry.position = first++;
    return entries;
}

}   // namespace

Board::Board(Database& database, Kind kind, std::string_view name) : database(database), kind(kind), name(name) {
    Database::Rows row = database.Query("SELECT id, version FROM boards WHERE kind = ? AND name = ?", int(kind), name);
    if (!row.Next()) return;
    id = row.Integer(0);
    version = int(row.Integer(1));
}

// `which` is the end of the statement; ?1 in it is the board, and ?2 and so on are `values`.
std::vector<Board::Entry> Board::Select(std::string_view which, const auto&... values) const {
    Database::Rows rows = database.Query(
        fmt::format("SELECT player, name, avatar, created, last_login, columns, metadata "
                    "FROM (SELECT * FROM scores WHERE board = ?1 {}) JOIN players ON players.id = player ORDER BY {}",
                    which, RANK),
        id, values...);
    std::vector<Entry> entries;
    while (rows.Next()) {
        PlayerProfile player{rows.Text(0),
                             rows.Text(1),
                             rows.Text(2),
                             TimePoint::Ticks(rows.Integer(3)),
                             TimePoint::Ticks(rows.Integer(4)),
                             {}};
        entries.push_back({std::move(player), Split(rows.Text(5), ','), rows.Text(6)});
    }
    return entries;
}

// Most rows are told apart by their first rank, and counting those alone is quicker.
int Board::Count() const {
    Database::Rows row = database.Query("SELECT count(*) FROM scores WHERE board = ?", id);
    return row.Next() ? int(row.Integer(0)) : 0;
}

int Board::PositionOf(const std::string& playerId) const {
    Database::Rows row = database.Query(R"(
        SELECT (SELECT count(*) FROM scores WHERE board = ?1 AND rank1 < own.rank1)
             + (SELECT count(*) FROM scores WHERE board = ?1 AND rank1 = own.rank1
                    AND (rank2, rank3, reached, player) < (own.rank2, own.rank3, own.reached, own.player))
        FROM scores AS own WHERE board = ?1 AND player = ?2)",
                                        id, playerId);
    return row.Next() ? int(row.Integer(0)) : 0;
}

std::optional<Board::Entry> Board::Find(const std::string& playerId) const {
    std::vector<Entry> found = Select("AND player = ?2", playerId);
    return found.empty() ? std::nullopt : std::optional(found[0]);
}

std::vector<Board::Entry> Board::Page(int start, int count) const {
    return Numbered(Select(fmt::format("ORDER BY {} LIMIT ?2 OFFSET ?3", RANK), count, start), start);
}

// The player stands in the middle, or as near to it as the ends of the board allow.
std::vector<Board::Entry> Board::Around(const std::string& playerId, int count) const {
    std::optional<Entry> own = Find(playerId);
    if (!own || count < 1) return {};
    auto neighbours = [&](char side, const char* order, int most) {
        return Select(fmt::format("AND {} ORDER BY {} LIMIT ?3", Beside(side), order), playerId, most);
    };
    int position = PositionOf(playerId), others = count - 1;
    std::vector<Entry> below = neighbours('>', RANK, others - std::min(position, others / 2));
    std::vector<Entry> entries = neighbours('<', RANK_BACKWARDS, others - int(below.size()));
    int first = position - int(entries.size());
    entries.push_back(*own);
    entries.insert(entries.end(), below.begin(), below.end());
    return Numbered(std::move(entries), first);
}

std::vector<Board::Entry> Board::OfFriends(const std::string& playerId) const {
    return Numbered(
        Select("AND player IN (SELECT friend FROM friends WHERE friends.player = ?2 UNION SELECT ?2)", playerId), 0);
}

void Board::Create() {
    if (id) return;
    database.Run("INSERT INTO boards (kind, name) VALUES (?, ?)", int(kind), name);
    id = Board(database, kind, name).id;
}

// Ranks are stored as the complements of the merit, so that every column sorts upwards.
void Board::Write(const std::string& playerId, Merit merit, const std::vector<std::string>& scores,
                  std::string_view metadata, TimePoint now) {
    Create();
    database.Run(
        "INSERT INTO scores VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?7, ?8) ON CONFLICT DO UPDATE SET rank1 = ?3, "
        "rank2 = ?4, rank3 = ?5, reached = iif(columns = ?7, reached, ?6), columns = ?7, metadata = ?8",
        playerId, id, ~merit[0], ~merit[1], ~merit[2], now.Ticks(), fmt::format("{}", fmt::join(scores, ",")),
        metadata);
}

void Board::Remove(const std::string& playerId) {
    database.Run("DELETE FROM scores WHERE board = ? AND player = ?", id, playerId);
}

// What is taken away stays in the file, under the negative number of its board.
void Board::KeepOnly(TimePoint begin, TimePoint end) {
    database.Run("UPDATE OR REPLACE scores SET board = ?1 WHERE board = -?1 AND reached >= ?2 AND reached < ?3", id,
                 begin.Ticks(), end.Ticks());
    if (database.Run("UPDATE OR REPLACE scores SET board = -?1 WHERE board = ?1 AND (reached < ?2 OR reached >= ?3)",
                     id, begin.Ticks(), end.Ticks()))
        database.Run("UPDATE boards SET version = ? WHERE id = ?", ++version, id);
}

}   // namespace game
