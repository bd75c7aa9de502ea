#include "online/rules/home/HomeService.h"

#include <sys/stat.h>
#include <unicode/unistr.h>
#include <unistd.h>

#include "engine/base/Text.h"
#include "engine/net/Crypto.h"
#include "engine/net/Http.h"
#include "engine/net/Json.h"
#include "engine/system/Files.h"
#include "events/rules/EventSchedule.h"
#include "online/rules/home/HomeLink.h"

namespace game {

using namespace engine;
using enum BackendErrorCode;

namespace {

constexpr int FILE_VERSION = 1;
constexpr const char* TABLES = R"(
    CREATE TABLE players (id TEXT PRIMARY KEY, name TEXT NOT NULL DEFAULT '', folded_name TEXT UNIQUE,
        avatar TEXT NOT NULL DEFAULT '', language TEXT NOT NULL DEFAULT '', created INTEGER, last_login INTEGER);
    CREATE TABLE logins (kind TEXT, hash TEXT, player TEXT REFERENCES players ON DELETE CASCADE, PRIMARY KEY (kind, hash));
    CREATE TABLE player_data (player TEXT REFERENCES players ON DELETE CASCADE, key TEXT, value TEXT,
        PRIMARY KEY (player, key));
    CREATE TABLE friends (player TEXT REFERENCES players ON DELETE CASCADE,
        friend TEXT REFERENCES players ON DELETE CASCADE, tags TEXT NOT NULL DEFAULT '[]', PRIMARY KEY (player, friend));
    CREATE TABLE boards (id INTEGER PRIMARY KEY, kind INTEGER, name TEXT, version INTEGER NOT NULL DEFAULT 0,
        UNIQUE (kind, name));
    CREATE TABLE scores (player TEXT REFERENCES players ON DELETE CASCADE, board INTEGER, rank1 INTEGER, rank2 INTEGER,
        rank3 INTEGER, reached INTEGER, columns TEXT, metadata TEXT, PRIMARY KEY (player, board)) WITHOUT ROWID;
    CREATE INDEX ranking ON scores (board, rank1, rank2, rank3, reached, player);
    CREATE TABLE calendar (week INTEGER);
)";

constexpr size_t SHORTEST_NAME = 3, LONGEST_NAME = 26;
constexpr Duration LONGEST_USE = 60_s;   // of the file, by another game

// Names that differ only in their case are the same, in any script.
std::string Folded(std::string_view name) {
    std::string folded;
    return icu::UnicodeString::fromUTF8(name).foldCase().toUTF8String(folded);
}

// A damaged row loses its tags, and the list of friends stays.
std::vector<std::string> TagsIn(const std::string& text) {
    std::vector<std::string> tags;
    try {
        Json list = Json::Parse(text).value_or(Json());
        for (const Json& tag : list.Elements()) tags.push_back(tag.Text());
    } catch (const JsonError& fault) {
        LogWarning("The tags of a friend can't be read ({})", fault.what());
    }
    return tags;
}

// Only its maker can use a new file. Whoever may write in its folder shall be able to, too.
void ShareAsItsFolder(const std::filesystem::path& file) {
    struct stat folder, own;
    if (stat(file.parent_path().c_str(), &folder) || stat(file.c_str(), &own)) return;
    bool isShared = folder.st_mode & (S_IWGRP | S_IWOTH);
    if (!isShared || folder.st_mode & S_ISVTX) return;   // nobody else may touch the files there
    mode_t rights = own.st_mode;
    bool isOfGroup = own.st_gid == folder.st_gid || !chown(file.c_str(), uid_t(-1), folder.st_gid);
    if (folder.st_mode & (isOfGroup ? S_IWGRP : S_IWOTH)) rights |= S_IRGRP | S_IWGRP;
    if (folder.st_mode & S_IWOTH) rights |= S_IROTH | S_IWOTH;
    if (rights != own.st_mode) chmod(file.c_str(), rights);
}

[[noreturn]] void RefuseUnknownPlayer() { throw BackendError{AccountNotFound, "User not found"}; }
[[noreturn]] void RefuseStranger() { throw BackendError{NotAuthenticated, "Not logged in"}; }

}   // namespace

// --- The file

void HomeService::Transact(const std::function<void()>& work) {
    obstacle.clear();
    for (int attempt = 1;; ++attempt) {
        try {
            OpenAndTransact(work);
            failingSince.reset();
            return;
        } catch (const DatabaseError& fault) {
            bool isDamaged = fault.kind == DatabaseError::Kind::Damaged;
            database.reset();
            // Another file may have taken its place since it was opened: that of a game that shares it, or of another
            // machine with which this folder is kept in step.
            if (fault.kind != DatabaseError::Kind::Busy && attempt == 1) continue;
            // The settings can name any file. Only one that ends in ".db" is taken for the service's own and set aside.
            bool isService = file.extension() == ".db";
            if (isDamaged && attempt == 2 && isService && SetFileAside(file, fault.what())) continue;
            // On a share without locks, the file seems to be in use for good.
            if (!failingSince) failingSince = now;
            bool isInUse = fault.kind == DatabaseError::Kind::Busy && now - *failingSince < LONGEST_USE;
            if (!isInUse) obstacle = fmt::format("{}: {}", file.string(), fault.what());
            throw BackendError{ConnectionError, fmt::format("The service's file can't be used: {}", fault.what())};
        }
    }
}

void HomeService::OpenAndTransact(const std::function<void()>& work) {
    if (!database) {
        database.emplace(file);
        database->Transact([&] { CreateTables(); });
        ShareAsItsFolder(file);
    }
    database->Transact([&] {
        BeginNewEventRuns();
        work();
    });
}

void HomeService::CreateTables() {
    bool isNew = !database->Has("SELECT 1 FROM pragma_user_version WHERE user_version = ?", FILE_VERSION);
    if (isNew) {
        if (database->Has("SELECT 1 FROM sqlite_schema"))
            throw DatabaseError("it is not of this version of the game", DatabaseError::Kind::Other);
        database->RunScript(TABLES);
        database->Run("INSERT INTO calendar VALUES (?)", EventCalendar::WeekAt(now));
        database->Run(fmt::format("PRAGMA user_version = {}", FILE_VERSION));
    }
    // Older games can go on using the file, since they don't look at this table.
    if (database->Has("SELECT 1 FROM sqlite_schema WHERE name = 'event_runs'")) return;
    database->RunScript("CREATE TABLE event_runs (week INTEGER PRIMARY KEY, event TEXT, number INTEGER)");
    if (!isNew) TellEarlierRuns();
}

// --- The schedule of events

// Reads which runs players were told of. Writes down those that they are told of now, and of so many weeks before.
void HomeService::TellRuns(EventCalendar& events, int weeksBefore) {
    for (Database::Rows rows = database->Query("SELECT week, event, number FROM event_runs"); rows.Next();)
        events.told[rows.Integer(0)] = {rows.Text(1), rows.Integer(2)};
    int64_t present = std::max<int64_t>(EventCalendar::WeekAt(now), 0);
    for (int64_t week = std::max<int64_t>(present - weeksBefore, 0); week < present + LteServer::eventAmount; ++week) {
        if (events.told.contains(week) || events.Turn().empty()) continue;
        EventCalendar::Run run = events.RunOf(week);
        database->Run("INSERT INTO event_runs VALUES (?, ?, ?)", week, run.event, run.number);
        events.told[week] = run;   // not before it is written down, since this may be tried again
    }
}

// The games that wrote no runs down had these events, whatever has joined or left since.
void HomeService::TellEarlierRuns() {
    EventCalendar earlier({"webb", "fungi",   "philo", "money",  "extinct", "pollen", "ocean",
                           "tea",  "music",   "human", "art",    "ai",      "cat",    "plague",
                           "rock", "cryptid", "math",  "cheese", "fetus",   "atmos"});
    TellRuns(earlier, int(earlier.Turn().size()));
}

// Only the schedule needs the file. While that is out of reach, what this game was told last stands. If it never was,
// the schedule follows from the date, and nobody can enter an event.
HttpResponse HomeService::Answer(const HttpRequest& request) {
    try {
        if (request.url == HomeRoutes::GLOBAL_VARIABLES) {
            Transact([&] { TellRuns(calendar); });
            lastTold = calendar.told;
        }
    } catch (const BackendError&) {
        if (obstacle.empty()) throw;   // another game is using the file, and this one asks again
        calendar.told = lastTold;
    }
    return content.Answer(request, now, calendar);
}

// --- Logging in

const std::string& HomeService::Me() {
    if (!database->Has("SELECT 1 FROM players WHERE id = ?", caller)) RefuseStranger();
    return caller;
}

const std::string& HomeService::OrMe(const std::string& playerId) {
    const std::string& me = Me();
    return playerId.empty() ? me : playerId;
}

void HomeService::Link(std::string_view kind, std::string_view secret, const std::string& playerId) {
    if (secret.empty()) throw BackendError{InvalidParams, "The id is empty"};
    database->Run("REPLACE INTO logins VALUES (?, ?, ?)", kind, Sha256(secret), playerId);
}

// Boards show the id of a player who has no name yet, so it reads like one. Each attempt draws from ten times as many
// numbers, so that one that is free is soon found.
std::string HomeService::NewPlayerId() {
    for (uint64_t end = 10'000;; end *= 10) {
        uint64_t from = end / 10, drawn = std::stoull(RandomHexDigits(15), nullptr, 16);
        std::string id = fmt::format("Traveller {}", from + drawn % (end - from));
        if (!database->Has("SELECT 1 FROM players WHERE id = ?", id)) return id;
    }
}

LoginResult HomeService::LogIn(std::string_view kind, std::string_view secret, bool mayCreate) {
    LoginResult result;
    if (auto row = database->Query("SELECT player FROM logins WHERE kind = ? AND hash = ?", kind, Sha256(secret));
        row.Next())
        result.PlayerId = row.Text(0);
    if (result.PlayerId.empty()) {
        if (!mayCreate) RefuseUnknownPlayer();
        result.PlayerId = NewPlayerId();
        result.NewlyCreated = true;
        database->Run("INSERT INTO players (id, created) VALUES (?, ?)", result.PlayerId, now.Ticks());
        Link(kind, secret, result.PlayerId);
    }
    database->Run("UPDATE players SET last_login = ? WHERE id = ?", now.Ticks(), result.PlayerId);
    result.Profile = ProfileOf(result.PlayerId);
    return result;
}

LoginResult HomeService::Serve(const LoginWithCustomIdRequest& request) {
    return LogIn("custom", request.CustomId, request.CreateAccount);
}

LoginResult HomeService::Serve(const LoginWithDeviceIdRequest& request) {
    return LogIn("device", request.DeviceId, request.CreateAccount);
}

// The ids that were linked before stay, so that an old backup is still the same player.
EmptyResponse HomeService::Serve(const LinkCustomIdRequest& request) {
    Link("custom", request.CustomId, Me());
    return {};
}

EmptyResponse HomeService::Serve(const UnlinkStoreAccountRequest&) {
    throw BackendError{InvalidParams, "No such account is linked"};
}

// Also succeeds for a player who is deleted already: the answer to an earlier request may have been lost.
EmptyResponse HomeService::Serve(const DeletePlayerRequest&) {
    if (caller.empty()) RefuseStranger();
    database->Run("DELETE FROM players WHERE id = ?", caller);
    return {};
}

// The home service has no use for facts about the player's device.
EmptyResponse HomeService::Serve(const DeviceInfoRequest&) { return {}; }
// The home service pushes nothing, so it keeps no token.
EmptyResponse HomeService::Serve(const PushRegistrationRequest&) { return {}; }

// --- Profiles

PlayerProfile HomeService::ProfileOf(const std::string& playerId) {
    Database::Rows row =
        database->Query("SELECT name, avatar, created, last_login FROM players WHERE id = ?", playerId);
    if (!row.Next()) RefuseUnknownPlayer();
    return {playerId,
            row.Text(0),
            row.Text(1),
            TimePoint::Ticks(row.Integer(2)),
            TimePoint::Ticks(row.Integer(3)),
            StatisticsOf(playerId)};
}

GetPlayerProfileResult HomeService::Serve(const GetPlayerProfileRequest& request) {
    return {ProfileOf(OrMe(request.PlayerId))};
}

EmptyResponse HomeService::Serve(const UpdateUserTitleDisplayNameRequest& request) {
    const std::string& name = request.DisplayName;
    if (CharacterCount(name) < SHORTEST_NAME || CharacterCount(name) > LONGEST_NAME)
        throw BackendError{InvalidParams, fmt::format("A name has {} to {} characters", SHORTEST_NAME, LONGEST_NAME)};
    if (database->Has("SELECT 1 FROM players WHERE folded_name = ? AND id != ?", Folded(name), Me()))
        throw BackendError{NameNotAvailable, "Name not available"};
    database->Run("UPDATE players SET name = ?, folded_name = ? WHERE id = ?", name, Folded(name), caller);
    return {};
}

EmptyResponse HomeService::Serve(const UpdateAvatarUrlRequest& request) {
    database->Run("UPDATE players SET avatar = ? WHERE id = ?", request.ImageUrl, Me());
    return {};
}

EmptyResponse HomeService::Serve(const SetProfileLanguageRequest& request) {
    database->Run("UPDATE players SET language = ? WHERE id = ?", request.Language, Me());
    return {};
}

GetUserDataResult HomeService::Serve(const GetUserDataRequest& request) {
    GetUserDataResult result;
    for (Database::Rows rows = database->Query("SELECT key, value FROM player_data WHERE player = ?", Me());
         rows.Next();) {
        if (request.Keys.empty() || std::ranges::count(request.Keys, rows.Text(0)))
            result.Data[rows.Text(0)] = rows.Text(1);
    }
    return result;
}

EmptyResponse HomeService::Serve(const UpdateUserDataRequest& request) {
    const std::string& me = Me();
    for (const auto& [key, value] : request.Data)
        database->Run("REPLACE INTO player_data VALUES (?, ?, ?)", me, key, value);
    for (const std::string& key : request.KeysToRemove)
        database->Run("DELETE FROM player_data WHERE player = ? AND key = ?", me, key);
    return {};
}

// --- Friends

GetFriendsListResult HomeService::Serve(const GetFriendsListRequest&) {
    GetFriendsListResult result;
    for (auto rows = database->Query("SELECT friend, tags FROM friends WHERE player = ? ORDER BY rowid", Me());
         rows.Next();) {
        PlayerProfile profile = ProfileOf(rows.Text(0));
        FriendInfo& info = result.Friends.emplace_back(profile.PlayerId, profile.DisplayName, profile);
        info.Tags = TagsIn(rows.Text(1));
    }
    return result;
}

// Players here have neither user names nor e-mail addresses, so nobody is found by those. An id may be written without
// its blank, and in any case.
EmptyResponse HomeService::Serve(const AddFriendRequest& request) {
    const std::string& me = Me();
    Database::Rows found =
        database->Query("SELECT id FROM players WHERE replace(lower(id), ' ', '') = ? OR folded_name = ?",
                        ReplaceAll(ToLower(request.FriendId), " ", ""), Folded(request.FriendTitleDisplayName));
    if (!found.Next()) RefuseUnknownPlayer();
    if (found.Text(0) == me) throw BackendError{InvalidParams, "Players can't follow themselves"};
    if (!database->Run("INSERT OR IGNORE INTO friends (player, friend) VALUES (?, ?)", me, found.Text(0)))
        throw BackendError{UsersAlreadyFriends, "The users are already friends"};
    return {};
}

EmptyResponse HomeService::Serve(const RemoveFriendRequest& request) {
    if (!database->Run("DELETE FROM friends WHERE player = ? AND friend = ?", Me(), request.FriendId))
        RefuseUnknownPlayer();
    return {};
}

EmptyResponse HomeService::Serve(const SetFriendTagsRequest& request) {
    std::string tags = Json(Json::Array(request.Tags.begin(), request.Tags.end())).ToString();
    if (!database->Run("UPDATE friends SET tags = ? WHERE player = ? AND friend = ?", tags, Me(), request.FriendId))
        RefuseUnknownPlayer();
    return {};
}

// --- Records that all players share

GetTimeResult HomeService::Serve(const GetTimeRequest&) { return {now}; }

GetTitleDataResult HomeService::Serve(const GetTitleDataRequest&) { return {content.TitleData()}; }

GetTitleNewsResult HomeService::Serve(const GetTitleNewsRequest& request) {
    Database::Rows row = database->Query("SELECT language FROM players WHERE id = ?", Me());
    std::vector<TitleNewsItem> news = content.News(row.Next() ? row.Text(0) : "");
    news.resize(size_t(std::clamp(request.Count, 0, int(news.size()))));
    return {news};
}

}   // namespace game
