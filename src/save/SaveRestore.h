#pragma once

#include "engine/base/Event.h"
#include "engine/base/Time.h"

namespace game {

struct SaveFile;

// Copies of the save that outlast mistakes: one a day by itself, five in turn, those that the player makes, and the
// games that were left for another one.
class SaveRestore {
public:
    static constexpr const char* SAVE_BACKUP_NAME = "savedGamesBackup_";
    static constexpr const char* SAVE_MANUAL_BACKUP_NAME = "savedGamesBackupManual_";
    static constexpr const char* SAVE_EMAIL_BACKUP_NAME = "savedGamesBackupEmail";
    // Testers of new worlds keep their own.
    static constexpr const char* ALPHA_SAVE_BACKUP_NAME = "alpha_savedGamesBackup_";
    static constexpr const char* ALPHA_SAVE_MANUAL_BACKUP_NAME = "_alphasavedGamesBackupManual_";

    static constexpr int MAX_AUTO_BACKUPS = 5;
    static constexpr int MAX_MANUAL_BACKUPS = 20;
    static constexpr int MAX_REPLACED_SAVES = 100;
    static constexpr int OVERWRITE_THRESHOLD_MINUTES = 1440;
    static constexpr engine::Duration PLAY_TIME_NEEDED =
        engine::Duration::Seconds(30 * 60);   // a younger game has nothing to keep yet

    static std::filesystem::path GetFullBackupPath(int backupNum);   // from 1 on
    static std::filesystem::path GetFullManualBackupPath(int backupNum);
    static std::vector<std::filesystem::path> AutomaticBackups();   // the existing ones, the newest first
    static std::filesystem::path GetReplacedSavePath(int number);   // from 1 on
    static std::vector<std::filesystem::path> ReplacedSaves();      // the games that were left, the last one first

    // Makes today's copy if it is time.
    static void CheckToSaveBackup();
    static bool isManualSaveOn();   // true for testers
    static bool OverwriteManualBackup(const std::filesystem::path& file);

    // Puts a backup in the place of the player's save and starts the game from it. The game that was left is kept, too.
    // A file that doesn't read changes nothing; the player is told.
    static bool RestoreSave(const std::filesystem::path& file);
    // Puts a record that was read already in the place of the player's save. When it fails, the caller tells the
    // player. Without a scene none is loaded, and nothing is saved until the caller loads one. If the record is that of
    // a game that was left, its file goes: so each game is either the player's, or has its copy.
    static bool RestoreSave(SaveFile record, const std::string& scene = "Loader",
                            const std::filesystem::path& file = {});
    // Saves the game that is left for another one, and keeps a copy. `next` is the file of the other one, if it has
    // one. False if nothing can be written.
    static bool KeepReplacedSave(const std::filesystem::path& next = {});

    // Goes on from what another game has saved since this one began (Application::HasOtherGameBegun). The live game is
    // lost.
    static void GoOnFromDisk();

    // Shows what the player can go back to.
    static void OpenBackupUI() { OnBackupsWanted.Raise(); }
    inline static engine::Event<> OnBackupsWanted;

    // When the file was written; the earliest time that there is if the file is missing.
    static engine::TimePoint TimeWritten(const std::filesystem::path& file);

    // The player has chosen another game: the backups made until now say nothing about its progress.
    static void NoteOtherGame();
    inline static engine::Event<> OnRestored;    // the other game may be another player's
    inline static engine::Event<> OnOtherGame;   // another game takes over: notices about the one before are dropped

    // Once in a run, compares the game with its backups. If one of them is ahead, progress may have been lost: the log
    // says so.
    static void SafteyCheck();
};

}   // namespace game
