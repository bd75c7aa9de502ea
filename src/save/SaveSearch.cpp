#include "save/SaveSearch.h"

#include "engine/base/Log.h"
#include "engine/system/Files.h"
#include "save/SaveFileIO.h"
#include "save/SaveRestore.h"

namespace game {

using namespace SaveFileIO;

FoundSave FindNewestSave() {
    FoundSave found;
    // Takes a file if it reads and is newer than what there is; of equals, the first stays. Answers whether the newest
    // game is in it.
    auto consider = [&](const std::filesystem::path& file, FoundSave::Source source) {
        if (!found.MayBeSaved()) return false;
        ReadSave read = ReadSaveFileFromFilename(file);
        if (read.isOutOfReach) {
            found.outOfReach = fmt::format("{}: {}", file.string(), read.error);
        } else if (!read.newerVersion.empty()) {
            found.newerVersion = read.newerVersion;
            engine::LogWarning("[Save] {} is of version {}, and can't be read here ({})", file.string(),
                               read.newerVersion, read.error);
            return true;
        } else if (read.result == LoadResult::Failed) {
            found.wasDamaged = true;
            engine::SetFileAside(file, fmt::format("can't be read as a save ({})", read.error));
        }
        if (read.result != LoadResult::Success) return false;
        int64_t number = read.save.SaveNumber();
        if (found.source != FoundSave::Source::NewGame && number <= found.save.SaveNumber()) return false;
        found.save = std::move(read.save);
        found.source = source;
        engine::LogInfo("[Save] {} loaded, save {}", file.filename().string(), number);
        return true;
    };

    int current = GetCurrentSaveSlotIndex(), other = GetOtherSaveSlotIndex(current);
    consider(GetSaveSlotFilename(current), FoundSave::Source::MainSlot);
    if (consider(GetSaveSlotFilename(other), FoundSave::Source::MainSlot)) SetCurrentSaveSlotIndex(other);
    if (found.source == FoundSave::Source::NewGame)
        consider(GetSaveSlotFilename(SaveSlotDeepBackup), FoundSave::Source::Backup);
    if (found.source == FoundSave::Source::NewGame) {
        for (const std::filesystem::path& backup : SaveRestore::AutomaticBackups())
            consider(backup, FoundSave::Source::Backup);
    }
    // Better an old game than none.
    std::vector<std::filesystem::path> leftovers = SaveRestore::ReplacedSaves();
    for (int slot : {current, other, SaveSlotDeepBackup}) leftovers.push_back(PreMigratedCopyOf(slot));
    for (const std::filesystem::path& file : leftovers) {
        if (found.source == FoundSave::Source::NewGame) consider(file, FoundSave::Source::Backup);
    }
    if (found.source == FoundSave::Source::NewGame || !found.MayBeSaved()) found.save = SaveFile::Fresh();
    return found;
}

}   // namespace game
