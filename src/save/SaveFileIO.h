#pragma once

#include "save/SaveFile.h"

// The player's save files in the data folder. Two main slots take turns, so that the save before the last one is always
// there, and a third file holds a deep backup. A file is one record and nothing else.
namespace game::SaveFileIO {

inline constexpr int SaveSlot1 = 0, SaveSlot2 = 1, SaveSlotDeepBackup = 2;

// The slot that was written last. It is remembered beside the saves and can be wrong after a crash; then the numbers in
// the saves decide.
int GetCurrentSaveSlotIndex();
void SetCurrentSaveSlotIndex(int setSaveSlot);
inline int GetOtherSaveSlotIndex(int saveSlotIndex) { return saveSlotIndex == SaveSlot1 ? SaveSlot2 : SaveSlot1; }

std::filesystem::path GetSaveSlotFilename(int saveSlot);
bool CheckSaveFileSlotExists(int saveSlot);
std::filesystem::path ConvertSaveFileTitleToSaveFilename(std::string fileTitle);   // adds ".gd" where it is missing
// The save that was written last, among the slots of testers and their copies.
std::optional<std::filesystem::path> GetMostRecentAlphaSave();

enum class LoadResult { Failed, Success, MissingFile };
struct ReadSave {
    LoadResult result = LoadResult::MissingFile;
    SaveFile save;
    std::string error;           // why it failed
    bool isOutOfReach = false;   // the file couldn't be opened, though its content may be sound
    std::string newerVersion;    // the version of the game that wrote the file, where this one is too old to read it
};
ReadSave ReadSaveFileFromFilename(const std::filesystem::path& filename);
inline ReadSave ReadSaveSlotFromFile(int saveSlot) { return ReadSaveFileFromFilename(GetSaveSlotFilename(saveSlot)); }

// These write at once and wait for the disk; saves of the running game go through the SaveWriter. When a write fails,
// the old file stays whole and the player is told, once.
bool WriteSaveToFilename(const std::filesystem::path& filename, const SaveFile& save);
inline bool WriteSaveSlotToFile(int slot, const SaveFile& save) {
    return WriteSaveToFilename(GetSaveSlotFilename(slot), save);
}
// Writes a record that is bytes already, and tells only the caller what went wrong. May run on any thread.
bool WriteSaveBytes(const std::filesystem::path& filename, const std::string& bytes, std::string& fault);
bool CopyCurrentSave(const std::filesystem::path& target);

// Keeps a copy of the current save under a name of its own. False when there is one that must stay, or no space.
bool MakeSaveBackupCopy(const std::string& backupTitle, bool overwrite);
// Keeps the files as an older version of the game left them, each beside itself with ".restore" at the end.
void CopyPreMigratedSaves();
std::filesystem::path PreMigratedCopyOf(int saveSlot);

// Tells the player that saves can't be stored, and what the last failure was.
void TellThatSavingFails();
// Tells the player of a fault in the background, at most once an hour; of each other game that has begun, at once.
void PlatformSafeMessage(const std::string& message);
// The same for a save that couldn't be written. The first one in a run is also reported, the others are only noted.
void ReportFailedWrite(const std::string& fault);

// --- For tests and tools

inline int GetAltSaveSlotIndex() { return GetOtherSaveSlotIndex(GetCurrentSaveSlotIndex()); }
inline void SwapSaveSlots() { SetCurrentSaveSlotIndex(GetAltSaveSlotIndex()); }
// Writes into the slot that isn't current, and makes it the current one if that went well.
bool WriteNextSave(const SaveFile& save);

}   // namespace game::SaveFileIO
