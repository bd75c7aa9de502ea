#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Routine.h"
#include "online/rules/platform/GameServices.h"
#include "save/SaveSummary.h"

namespace game {

// Signs the player in to the platform's game services, and keeps a copy of the save as the platform's saved game.
// Where there are none, nobody is signed in and nothing happens.
class GameServiceManager {
public:
    inline static engine::Event<> OnAutoLogin, OnManualLogin, OnManualLoginFail, OnLogout;
    inline static engine::Event<> OnSaveSuccess, OnSaveConflict;
    inline static engine::Event<> OnSaveFail, OnLoadFail;   // raised also when nothing could be tried

    // For developers without the platform: pretends that there is one, without saved games.
    enum class DebugMode { Off, Connected, NotConnected };
    inline static engine::Lasting<DebugMode> debugMode = DebugMode::Off;

    static bool IsPresent();
    static bool IsReachable();
    static engine::Routine Start();   // signs in by itself after three seconds

    // --- The player

    static void SignIn(bool isManualLogin);
    static void SignOut();   // the platform stays signed in, and so does the game at its next start
    static bool IsAutoLogin();
    static bool IsAuthenticated();
    static GameServices::User GetUser();   // dashes and a plain picture while nobody is signed in
    static void ShowPlatformUI();

    // --- The saved game

    // Never replaces a copy with more play time: it raises OnSaveConflict, and the player decides.
    static void SaveGame();
    static void OnConfirmSaveOverride();
    static void LoadGame();
    static void DeleteSave();
    static void RefreshSaveGameMetadata();

    static const std::optional<GameServices::SavedGame>& lastOpenedGame();
    static SaveSummary LastOpenedSummary();
};

// Play times as texts that are kept with a saved game.
namespace CloudPlaytime {

inline constexpr double MaxSeconds = 36'500.0 * 86'400;

std::string Format(engine::Duration playtime);                     // "90.5"
std::optional<engine::Duration> TryParse(std::string_view text);   // also "1,5", "02:03:04" and "1.02:03:04"

}   // namespace CloudPlaytime

}   // namespace game
