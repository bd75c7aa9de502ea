#include "online/rules/platform/GameServiceManager.h"

#include <charconv>

#include "core/Constants.h"
#include "core/CrashReporter.h"
#include "core/MemoryStatsLogger.h"
#include "core/PlayerPrefsUtil.h"
#include "economy/TimeManager.h"
#include "engine/base/Clocks.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Log.h"
#include "online/rules/live/RemoteConfigManager.h"
#include "save/SaveRestore.h"
#include "save/SaveSystem.h"
#include "save/Serializer.h"
#include "text/DateDisplay.h"

namespace game {

using namespace engine;

namespace {

using Manager = GameServiceManager;
using SignInStatus = GameServices::SignInStatus;
using RequestStatus = GameServices::RequestStatus;
using SavedGame = GameServices::SavedGame;

constexpr const char* AutoSaveKey = "AUTO_SAVE";
constexpr const char* FileName = "savegame.gd";
constexpr Duration timeBeforeAutoLogin = 3_s;

Lasting<std::optional<SavedGame>> lastOpened;
Lasting<bool> skipLogin = false;

bool IsSimulated() { return Manager::debugMode != Manager::DebugMode::Off; }
GameServices* Platform() { return IsSimulated() ? nullptr : GameServices::Current(); }

const char* Said(bool isSo) { return isSo ? "True" : "False"; }

void Trace(const char* category, std::string_view event, std::string_view details = "") {
    CrashReporter::Breadcrumb(category, event, details, CrashReporter::Limit::Always);
}

// --- Signing in

void Authenticate(const char* resultEvent, std::function<void(bool)> then) {
    auto done = [=](SignInStatus status) {
        bool isSignedIn = status == SignInStatus::Success;
        Trace("platform", resultEvent, NameOf(status));
        CrashReporter::SetKey("platform_state", isSignedIn ? "signed_in" : fmt::format("failed:{}", NameOf(status)));
        if (isSignedIn) PlatformAchievements::OnAuthenticated();
        then(isSignedIn);
    };
    if (Platform()) Platform()->SignIn(done);
    else done(SignInStatus::InternalError);
}

void UpdateFromRemote() {
    if (RemoteConfigManager::GetServiceValue("googleplay_test") == "on" && PlayerPrefsUtil::GetInt("FirstRun") == 0)
        skipLogin = true;
}

// --- The saved game

void NoteStep(const char* event, const std::string& details, const std::string& step) {
    Trace("save", event, details);
    CrashReporter::SetKey("platform_save_step", step);
}

using Report = void (*)(std::string_view);   // null for a failure that only the log tells of

// True for a success. Logs a failure, and reports it under the second name.
bool Went(std::string_view what, RequestStatus status, std::string_view reportedAs,
          Report report = CrashReporter::LogException) {
    if (status == RequestStatus::Success) return true;
    LogWarning("GameServiceManager: {} failed: {}", what, NameOf(status));
    if (report) report(fmt::format("GSM: {} failed: {}", reportedAs, NameOf(status)));
    return false;
}

// `name` is what the saved game is opened for: "Save", "Load" and so on.
void OpenGameData(std::string_view name, Report report, std::function<void(const SavedGame&)> then,
                  const Event<>* onFail = nullptr) {
    if (!Manager::IsPresent()) return;
    std::string purpose = ToLower(name), handler = fmt::format("OnGameOpenedFor{}", name);
    auto fail = [onFail] { onFail ? onFail->Raise() : void(); };
    NoteStep("platform_open", fmt::format("purpose={} authed={}", purpose, Said(Manager::IsAuthenticated())),
             fmt::format("open:{}", purpose));
    if (!Manager::IsAuthenticated() || IsSimulated()) {
        LogWarning("{}", Manager::IsAuthenticated() ? "Cloud load/Save not supported in debug mode"
                                                    : "User is not logged in, aborting");
        return fail();
    }
    Platform()->Open(FileName, [=](RequestStatus status, const SavedGame& game) {
        NoteStep("platform_opened", fmt::format("purpose={} status={}", purpose, NameOf(status)),
                 fmt::format("opened:{}:{}", purpose, NameOf(status)));
        if (Went(handler, status, handler, report) && Platform()) then(game);
        else fail();
    });
}

void OnSavedGameWritten(RequestStatus status, const SavedGame& game) {
    NoteStep("platform_write_done", fmt::format("status={}", NameOf(status)),
             fmt::format("write_done:{}", NameOf(status)));
    if (!Went("Save write", status, "Cloud save write")) return Manager::OnSaveFail.Raise();
    *lastOpened = game;
    Manager::OnSaveSuccess.Raise();
}

void SaveLastOpenedGame() {
    if (Constants::mode() == APPLICATION_MODE::ALPHA) return Manager::OnSaveFail.Raise();
    if (!*lastOpened || !Platform() || !SaveSystem::HasGame()) {
        LogWarning("No last opened game, aborting");
        return Manager::OnSaveFail.Raise();
    }
    SavedGame updated = **lastOpened;
    updated.totalTimePlayed = SaveSummary::Of(SaveSystem::save(), {}).playTime;
    updated.description = DateDisplay::Write(clocks().Utc(), "MM/dd/yyyy HH:mm:ss", "en");
    NoteStep("platform_write_start", "", "write_start");
    Platform()->CommitUpdate(updated, Quillon::Serializer::ToByteArray(SaveSystem::save()), OnSavedGameWritten);
}

// "1.02:03:04", with the fraction of a second if there is one.
std::string SpanText(Duration span) {
    auto seconds = int64_t(span.Seconds()), fraction = int64_t((span.Seconds() - double(seconds)) * 1e7);
    std::string text = fmt::format("{:02}:{:02}:{:02}", seconds / 3600 % 24, seconds / 60 % 60, seconds % 60);
    if (int64_t days = seconds / 86'400) text = fmt::format("{}.{}", days, text);
    return fraction > 0 ? fmt::format("{}.{:07}", text, fraction) : text;
}

void OnGameOpenedForSave(const SavedGame& game) {
    *lastOpened = game;
    if (!SaveSystem::HasGame()) return Manager::OnSaveFail.Raise();
    const TimeManager& local = TimeManager::instance();
    if (game.totalTimePlayed <= local.totalTimePlayed) return SaveLastOpenedGame();
    std::string times = fmt::format("Save conflict. Cloud={}, Local.totalTimePlayed={}", SpanText(game.totalTimePlayed),
                                    SpanText(local.totalTimePlayed));
    CrashReporter::Log(fmt::format("GSM: {}, Local.offlineTime={}, Local.totalTime={}", times,
                                   SpanText(local.offlineTime), SpanText(local.totalTime())));
    if (game.totalTimePlayed > Duration::Seconds(365 * 86'400))
        CrashReporter::LogException("Unusually Long Cloud Time - GSM " + times);
    Manager::OnSaveConflict.Raise();
}

bool Restore(const std::string& bytes) {
    try {
        return SaveRestore::RestoreSave(Quillon::Serializer::FromByteArray(bytes));
    } catch (const std::runtime_error& fault) {
        LogWarning("GameServiceManager: Save deserialization failed: {}", fault.what());
        CrashReporter::LogException(fmt::format("GSM: Cloud save deserialization failed: {}", fault.what()));
        return false;
    }
}

void OnSavedGameDataRead(RequestStatus status, const std::string& bytes) {
    NoteStep("platform_read_done", fmt::format("status={}", NameOf(status)),
             fmt::format("read_done:{}", NameOf(status)));
    if (!Went("Save read", status, "OnSavedGameDataRead") || !Restore(bytes)) Manager::OnLoadFail.Raise();
}

}   // namespace

bool GameServiceManager::IsPresent() { return IsSimulated() || Platform(); }
bool GameServiceManager::IsReachable() { return !Platform() || Platform()->IsReachable(); }

Routine GameServiceManager::Start() {
    if (!Platform()) co_return;
    ScopedConnection remote = RemoteConfigManager::OnVariablesRetrieved.Connect(UpdateFromRemote);
    if (RemoteConfigManager::VariablesRetrieved()) UpdateFromRemote();
    co_await RealTime{timeBeforeAutoLogin};
    CrashReporter::Breadcrumb("platform", "auto_auth_start");
    CrashReporter::SetKey("platform_state", "auto_authenticating");
    Authenticate("auto_auth_result", [](bool isSignedIn) {
        if (!isSignedIn) SignIn(false);
    });
    co_await Until{RemoteConfigManager::VariablesRetrieved};
}

// --- The player

void GameServiceManager::SignIn(bool isManualLogin) {
    Trace("platform", "signin_call",
          fmt::format("manual={} authed={} skip={}", Said(isManualLogin), Said(IsAuthenticated()), Said(skipLogin)));
    if ((!isManualLogin && skipLogin) || IsAuthenticated()) return;
    if (!IsAutoLogin()) PlayerPrefsUtil::SetInt(AutoSaveKey, 1);
    CrashReporter::SetKey("platform_state", isManualLogin ? "manual_signing_in" : "auto_authenticating");
    if (!isManualLogin) {
        return Authenticate("auto_signin_result", [](bool isSignedIn) {
            if (isSignedIn) OnAutoLogin.Raise();
        });
    }
    Trace("platform", "manual_signin_start");
    MemoryStatsLogger::LogPoint(MemoryStatsLogger::SIGN_IN);
    Authenticate("manual_signin_result", [](bool isSignedIn) {
        MemoryStatsLogger::LogPoint("platform_signin_returned");
        (isSignedIn ? OnManualLogin : OnManualLoginFail).Raise();
    });
}

void GameServiceManager::SignOut() {
    PlayerPrefsUtil::SetInt(AutoSaveKey, 0);
    if (!IsAuthenticated()) return;
    if (IsSimulated()) debugMode = DebugMode::NotConnected;
    OnLogout.Raise();
}

bool GameServiceManager::IsAutoLogin() { return PlayerPrefsUtil::GetInt(AutoSaveKey) > 0; }

bool GameServiceManager::IsAuthenticated() {
    return debugMode == DebugMode::Connected || (Platform() && Platform()->IsAuthenticated());
}

GameServices::User GameServiceManager::GetUser() {
    GameServices::User user;
    if (IsAuthenticated()) user = IsSimulated() ? GameServices::User{"Tester", "1234567890"} : Platform()->LocalUser();
    auto fill = [](std::string& text, const char* otherwise) { text = text.empty() ? otherwise : text; };
    fill(user.name, "-");
    fill(user.id, "-");
    fill(user.picture, "sprites/uiNobake/profile_icon_avatar");
    return user;
}

void GameServiceManager::ShowPlatformUI() {
    if (Platform() && IsAuthenticated()) Platform()->ShowAchievementsUI();
}

// --- The saved game

void GameServiceManager::SaveGame() { OpenGameData("Save", CrashReporter::Log, OnGameOpenedForSave, &OnSaveFail); }

void GameServiceManager::OnConfirmSaveOverride() {
    if (SaveSystem::HasGame()) SaveSystem::SaveGame();
    SaveLastOpenedGame();
}

void GameServiceManager::LoadGame() {
    auto read = [](const SavedGame& game) {
        *lastOpened = game;
        Platform()->ReadBinaryData(game, OnSavedGameDataRead);
    };
    OpenGameData("Load", CrashReporter::LogException, read, &OnLoadFail);
}

void GameServiceManager::DeleteSave() {
    OpenGameData("Delete", CrashReporter::LogException, [](const SavedGame& game) {
        lastOpened->reset();
        Platform()->Delete(game);
    });
}

void GameServiceManager::RefreshSaveGameMetadata() {
    OpenGameData("Refresh", nullptr, [](const SavedGame& game) { *lastOpened = game; });
}

const std::optional<SavedGame>& GameServiceManager::lastOpenedGame() { return lastOpened; }

SaveSummary GameServiceManager::LastOpenedSummary() {
    // For a save that was never written, the platform answers an empty one.
    if (!*lastOpened || (*lastOpened)->totalTimePlayed <= Duration()) return {};
    return {SaveSummary::State::Readable, (*lastOpened)->lastModified, (*lastOpened)->totalTimePlayed};
}

// --- Play times as texts

namespace {

template <class Number>
std::optional<Number> ReadAll(std::string_view text) {
    Number number{};
    auto [end, fault] = std::from_chars(text.data(), text.data() + text.size(), number);
    return fault == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

// Reads a text of the form "[d.]hh:mm[:ss[.fraction]]".
std::optional<double> ReadSpan(std::string_view text) {
    std::vector<std::string> parts = Split(text, ':');
    std::vector<std::string> first = Split(parts[0], '.');
    if (parts.size() > 3 || first.empty() || first.size() > 2) return {};
    auto days = ReadAll<unsigned>(first.size() == 2 ? first[0] : "0");
    auto hours = ReadAll<unsigned>(first.back()), minutes = ReadAll<unsigned>(parts[1]);
    auto seconds = ReadAll<double>(parts.size() == 3 ? parts[2] : "0");
    if (!days || !hours || !minutes || !seconds || *hours > 23 || *minutes > 59 || *seconds < 0 || *seconds >= 60)
        return {};
    return *days * 86'400.0 + *hours * 3600 + *minutes * 60 + *seconds;
}

}   // namespace

std::string CloudPlaytime::Format(Duration playtime) { return fmt::format("{}", playtime.Seconds()); }

std::optional<Duration> CloudPlaytime::TryParse(std::string_view text) {
    text = Trim(text);
    std::optional<double> seconds;
    if (text.find(':') != text.npos) {
        seconds = ReadSpan(text);
    } else {
        if (text.starts_with('+')) text.remove_prefix(1);
        seconds = ReadAll<double>(ReplaceAll(ReplaceAll(std::string(text), ",", "."), "\u066B", "."));
    }
    if (!seconds || !(*seconds >= 0 && *seconds <= MaxSeconds)) return {};
    return Duration::Seconds(*seconds);
}

}   // namespace game
