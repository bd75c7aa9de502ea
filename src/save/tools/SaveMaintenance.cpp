/*
 * Wipes one simulation's progress from the live record, or restores the deep backup. Both wipes
 * share Wipe, which gets references into the record that SaveSystem holds.
 */
#include "save/tools/SaveMaintenance.h"

#include "items/ItemLiterals.h"
#include "save/SaveFileIO.h"
#include "save/SaveRestore.h"
#include "save/SaveSystem.h"

namespace game::SaveMaintenance {

static void Wipe(ItemInfo& rank, SaveFile::Items& items, SaveFile::Ranks& ranks) {
    rank.SetOwned(0);
    items.Clear();
    ranks.clear();
    engine::LogInfo("WIPE RANK========{}", rank.owned());
    // Saving comes last, so that the rank, items and missions are all cleared before the save is
    // asked for.
    SaveSystem::SaveGame();
}

void WipeDinoData() { Wipe(*"stat_dino_rank"_item, SaveSystem::save().dinoItems, SaveSystem::save().dinoRanks); }

void WipeBeyondData() {
    Wipe(*"stat_beyond_rank"_item, SaveSystem::save().beyondItems, SaveSystem::save().beyondRanks);
}

bool ReplaceSaveFilesWithBackup() {
    using namespace SaveFileIO;
    std::filesystem::path backup = GetSaveSlotFilename(SaveSlotDeepBackup);
    if (CheckSaveFileSlotExists(SaveSlotDeepBackup)) return SaveRestore::RestoreSave(backup);
    engine::LogWarning("QQQ {} not found", backup.string());
    return false;
}

}   // namespace game::SaveMaintenance
