#pragma once

struct sqlite3;
struct sqlite3_stmt;

namespace game {

struct DatabaseError : std::runtime_error {
    enum class Kind {
        Damaged,   // the file is broken
        Busy,      // another program holds the file up
        Other,     // the file can't be opened, the disk is full, and so on
    };
    DatabaseError(const std::string& message, Kind kind) : runtime_error(message), kind(kind) {}
    Kind kind;
};

// One SQLite file, for one thread. Every operation that fails throws a DatabaseError.
class Database {
public:
    explicit Database(const std::filesystem::path& file);   // an empty path keeps it in memory

    // The rows of a query, one after the other.
    class Rows {
    public:
        bool Next();
        int64_t Integer(int column) const;
        std::string Text(int column) const;

    private:
        friend class Database;
        Rows(sqlite3* connection, const std::string& sql);
        void Bind(int place, int64_t value);
        void Bind(int place, std::string_view value);

        std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)> statement;
    };

    // The values take the places of the "?" in the statement.
    Rows Query(const std::string& sql, const auto&... values) {
        Rows rows(connection.get(), sql);
        [[maybe_unused]] int place = 0;
        (rows.Bind(++place, values), ...);
        return rows;
    }
    bool Has(const std::string& sql, const auto&... values) { return Query(sql, values...).Next(); }
    // Answers how many rows were changed.
    int Run(const std::string& sql, const auto&... values) {
        Query(sql, values...).Next();
        return Changes();
    }
    void RunScript(const char* sql);

    // Keeps all changes that `work` makes, or none if it throws. Other programs that use the file wait meanwhile.
    void Transact(const std::function<void()>& work);

private:
    int Changes() const;

    std::unique_ptr<sqlite3, int (*)(sqlite3*)> connection;
};

}   // namespace game
