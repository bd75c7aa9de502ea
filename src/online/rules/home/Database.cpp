#include "online/rules/home/Database.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <unistd.h>

#include <cerrno>

namespace game {

namespace {

constexpr int LOCK_WAIT_MS = 500;

void Check(int code) {
    if (code == SQLITE_OK || code == SQLITE_ROW || code == SQLITE_DONE) return;
    using enum DatabaseError::Kind;
    bool isDamaged = code == SQLITE_CORRUPT || code == SQLITE_NOTADB;
    throw DatabaseError(sqlite3_errstr(code), isDamaged ? Damaged : code == SQLITE_BUSY ? Busy : Other);
}

// Some network folders know no locks, and there SQLite would take every file for one that is locked. What is asked
// about is the lock of the data folder: closing the database's own file would take the locks of this program away.
bool KnowsLocks(const std::filesystem::path& folder) {
    int file = open((folder / "lock").c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) return true;
    struct flock lock{.l_type = F_RDLCK, .l_whence = SEEK_SET};
    bool knowsLocks = fcntl(file, F_GETLK, &lock) == 0 || errno != ENOLCK;
    close(file);
    return knowsLocks;
}

}   // namespace

Database::Database(const std::filesystem::path& file) : connection(nullptr, sqlite3_close) {
    sqlite3* opened = nullptr;
    const char* system = file.empty() || KnowsLocks(file.parent_path()) ? nullptr : "unix-none";
    int code = sqlite3_open_v2(file.empty() ? ":memory:" : file.c_str(), &opened,
                               SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE, system);
    connection.reset(opened);
    Check(code);
    sqlite3_busy_timeout(opened, LOCK_WAIT_MS);
    RunScript("PRAGMA foreign_keys = ON; PRAGMA secure_delete = ON");
}

void Database::RunScript(const char* sql) { Check(sqlite3_exec(connection.get(), sql, nullptr, nullptr, nullptr)); }

void Database::Transact(const std::function<void()>& work) {
    RunScript("BEGIN IMMEDIATE");
    try {
        work();
        RunScript("COMMIT");
    } catch (...) {
        sqlite3_exec(connection.get(), "ROLLBACK", nullptr, nullptr, nullptr);
        throw;
    }
}

int Database::Changes() const { return sqlite3_changes(connection.get()); }

Database::Rows::Rows(sqlite3* connection, const std::string& sql) : statement(nullptr, sqlite3_finalize) {
    sqlite3_stmt* prepared = nullptr;
    Check(sqlite3_prepare_v2(connection, sql.c_str(), -1, &prepared, nullptr));
    statement.reset(prepared);
}

void Database::Rows::Bind(int place, int64_t value) { Check(sqlite3_bind_int64(statement.get(), place, value)); }

void Database::Rows::Bind(int place, std::string_view value) {
    Check(sqlite3_bind_text(statement.get(), place, value.empty() ? "" : value.data(), int(value.size()),
                            SQLITE_TRANSIENT));
}

bool Database::Rows::Next() {
    int code = sqlite3_step(statement.get());
    Check(code);
    return code == SQLITE_ROW;
}

int64_t Database::Rows::Integer(int column) const { return sqlite3_column_int64(statement.get(), column); }

std::string Database::Rows::Text(int column) const {
    auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement.get(), column));
    return text ? std::string(text, size_t(sqlite3_column_bytes(statement.get(), column))) : "";
}

}   // namespace game
