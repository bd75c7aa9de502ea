/*
 * Moves save data to JSON and back in two ways, both built on SchemaJson. SaveToJson writes one
 * file per part and slot, and merges the first slot's files into the newest save. SaveFileMagic
 * handles a record as a single document whose contents are set by the Schema below. In both,
 * reading fills a record in memory first, so a fault in the JSON is found before anything is done
 * with the result.
 */
#include "save/tools/SaveToJson.h"

#include "engine/net/Json.h"
#include "engine/system/Application.h"
#include "engine/system/Files.h"
#include "save/SaveFileIO.h"
#include "save/SaveRestore.h"
#include "save/SaveSearch.h"
#include "save/SaveSystem.h"
#include "save/tools/SchemaJson.h"

using namespace engine;
using std::filesystem::path;

namespace game {

// Undoes what Write does with numbers that JSON can't hold. Any other text is left to Number() to
// convert.
double SchemaJson::ReadNumber(const Json& json) {
    constexpr double INF = std::numeric_limits<double>::infinity();
    std::string text = json.Text();
    return text == "inf" ? INF : text == "-inf" ? -INF : text == "nan" ? std::nan("") : json.Number();
}

namespace {

// `missing` names a part that is read back; the others are only written.
void ForEachPart(SaveFile& save, auto&& visit) {
    visit("savedMetaVars", save.metaVars, "MetaVars");
    visit("savedCustomVars", save.customVars, "CustomVars");
    visit("savedDinoItem", save.dinoItems, "DinoItem");
    visit("savedDinoRank", save.dinoRanks, "DinoRank");
    visit("savedBeyondItem", save.beyondItems, nullptr);
    visit("savedBeyondRank", save.beyondRanks, nullptr);
    visit("savedTimers", save.timers, "Timer");
}

// "savedTimers" becomes "savedTimers.json" for the first slot and "savedTimers2.json" for any
// other.
path FileOf(const char* part, int slot) {
    return application().dataFolder / fmt::format("{}{}.json", part, slot == SaveFileIO::SaveSlot1 ? "" : "2");
}

Json LoadJsonFile(const path& file) {
    // A file that can't be read goes on as empty text, so it isn't told apart from one with bad
    // contents.
    std::optional<Json> json = Json::Parse(ReadFile(file).value_or(""));
    if (!json) throw JsonError("it is no JSON");
    return std::move(*json);
}

bool Dump(int slot) {
    SaveFileIO::ReadSave read = SaveFileIO::ReadSaveSlotFromFile(slot);
    if (read.result == SaveFileIO::LoadResult::MissingFile) LogInfo("NO SAVE FOUND in slot {}", slot);
    if (read.result == SaveFileIO::LoadResult::Failed)
        LogError("Slot {} doesn't read, and gets no dump: {}", slot, read.error);
    if (read.result != SaveFileIO::LoadResult::Success) return false;
    bool isWritten = true;
    ForEachPart(read.save, [&](const char* name, const auto& part, const char*) {
        // &= doesn't stop at the first failure: the remaining parts are still written, and the
        // result stays false.
        isWritten &= WriteFile(FileOf(name, slot), SchemaJson::Write(part).ToIndentedString());
    });
    return isWritten;
}

}   // namespace

// Each slot adds 0 or 1, and the second is tried even if the first has no save.
int SaveToJson::SaveJSON() { return int(Dump(SaveFileIO::SaveSlot1)) + int(Dump(SaveFileIO::SaveSlot2)); }

bool SaveToJson::LoadJSON() {
    // A running game is saved first, and waited for, so that the search below can find its present
    // state. If that fails, nothing has been touched yet.
    if (SaveSystem::HasGame() && !SaveSystem::SaveGameAndWait()) return false;
    FoundSave newest = FindNewestSave();
    if (newest.source != FoundSave::Source::MainSlot || !newest.MayBeSaved()) {
        LogError("NO SAVE FOUND");
        return false;
    }
    std::vector<path> taken;
    std::error_code ignored;
    try {
        // The parts are replaced in the loaded record, not in the running game, so an exception
        // halfway leaves the game as it was.
        ForEachPart(newest.save, [&](const char* name, auto& part, const char* missing) {
            if (!missing) return;
            path file = FileOf(name, SaveFileIO::SaveSlot1);
            if (!exists(file, ignored)) return LogInfo("Missing {} JSON", missing);
            // Must come before the reading: the handler below names the faulty file by taking the
            // last entry.
            taken.push_back(file);
            SchemaJson::Read(LoadJsonFile(file), part);
        });
    } catch (const JsonError& fault) {
        LogError("{} doesn't read, and the save stays as it is: {}", taken.back().string(), fault.what());
        return false;
    }
    if (!SaveRestore::RestoreSave(std::move(newest.save), world().Active().Name())) return false;
    // The files go only after the restore has succeeded, so edits survive a failure and can be
    // loaded again. A file that can't be deleted doesn't change the result.
    for (const path& file : taken) remove(file, ignored);
    return true;
}

namespace {

// The parts of a record that its document has.
template <class Record>
struct SaveFileJSON {
    // Record is const SaveFile for writing and SaveFile for reading, so one list of members serves
    // both directions.
    Record& save;
};

}   // namespace

template <class Record>
struct nrbf::Schema<SaveFileJSON<Record>> {
    // This list is the document's format. A part that isn't named here is neither written nor
    // read, and has its default value after loading.
    static void Members(auto& document, auto&& member) {
        member("metaVars", document.save.metaVars);
        member("customVars", document.save.customVars);
        member("dinoItems", document.save.dinoItems);
        member("dinoRanks", document.save.dinoRanks);
        member("beyondItems", document.save.beyondItems);
        member("beyondRanks", document.save.beyondRanks);
        member("timers", document.save.timers);
        member("eventItems", document.save.eventItems);
        member("eventRanks", document.save.eventRanks);
        member("mainRanks", document.save.mainRanks);
    }
};

static Json DocumentOf(const SaveFile& save) {
    return SchemaJson::Write<SchemaJson::Maps::AsEntries>(SaveFileJSON<const SaveFile>{save});
}

static SaveFile ToSaveFile(const Json& json) {
    SaveFile save;
    SaveFileJSON<SaveFile> document{save};
    // The document only refers to the record, so reading into it fills `save` directly. The form
    // of the maps must be the one that DocumentOf writes.
    SchemaJson::Read<SchemaJson::Maps::AsEntries>(json, document);
    return save;
}

}   // namespace game

namespace Quill::SaveMagic::SaveFileMagic {

using namespace game;

bool SaveJSON(const path& file, const SaveFile& save, bool bPrettyPrint) {
    Json document = DocumentOf(save);
    return WriteFile(file, bPrettyPrint ? document.ToIndentedString() : document.ToString());
}

std::optional<SaveFile> LoadJSON(const path& file) {
    try {
        return ToSaveFile(LoadJsonFile(file));
    } catch (const JsonError& fault) {
        LogError("{} holds no save: {}", file.string(), fault.what());
        return {};
    }
}

SaveFile DeepCopy(const SaveFile& save) { return ToSaveFile(Json::Parse(DocumentOf(save).ToString()).value()); }

bool Test(const SaveFile& save, const path& savePath) {
    // += appends to the name without a separator: "slot" becomes "slot.json". The lambda returns a
    // path by value, not a reference to the temporary.
    auto named = [&](const char* ending) { return path(savePath) += ending; };
    std::optional<SaveFile> loaded = SaveJSON(named(".json"), save, true) ? LoadJSON(named(".json")) : std::nullopt;
    if (!loaded) return false;
    bool isSaved = SaveFileIO::WriteSaveToFilename(named(".json.GD"), *loaded);
    if (!isSaved) LogError("failed to save to {}", named(".json.GD").string());
    // The second document is written before isSaved is looked at, so it is there for comparison
    // even if the save file failed.
    return SaveJSON(named(".2.json"), *loaded, true) && isSaved;
}

}   // namespace Quill::SaveMagic::SaveFileMagic
