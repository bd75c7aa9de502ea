/*
 * Fills the Saves page with tools that load, compare, describe, convert and wipe saves. The three
 * groups share the chosen slot, the chosen template and the state of the canned saves, which are
 * read when a button is pressed and not when its row is built. Tools that look at the running game
 * go through GameNow or save by themselves first, so that they work on the present state.
 * Comparisons end in a dated report in the data folder, and the menu shows its path.
 */
#include "beyond/ForTesters.h"
#include "debug/rows/Rows.h"
#include "debug/rules/CannedSaves.h"
#include "engine/system/Application.h"
#include "save/SaveFileIO.h"
#include "save/SaveSystem.h"
#include "save/tools/SaveDiff.h"
#include "save/tools/SaveHashes.h"
#include "save/tools/SaveKeys.h"
#include "save/tools/SaveMaintenance.h"
#include "save/tools/SaveToJson.h"

using namespace engine;
using namespace game::SaveFileParserUtil;

namespace game::DebugTables {

namespace {

// The Slot row writes chosenSlot, and the rows that save, load and compare read it at the press,
// so a new choice needs no new rows.
Lasting<std::string> chosenSlot, chosenTemplate;
Lasting<QADebugSaveManager::QADebugSaveInstance> testSaves;

// Saves the running game and waits for that to end, so the record includes what was played up to
// the press. The result is a reference to the save system's own record and not a snapshot: later
// play can change it.
const SaveFile& GameNow() {
    SaveSystem::SaveGameAndWait();
    return SaveSystem::save();
}

// The time in the name keeps reports of the same kind apart, as in save-diff-, then the time, then
// .txt.
std::filesystem::path ReportFile(std::string_view kind) {
    return application().dataFolder / fmt::format("{}-{}.txt", kind, ComputeFilenameFriendlyDateTimeNow());
}

// A diff that is not valid leaves no file behind. The path and the count are shown only after the
// file has been written.
void WriteReport(const SaveDiff& diff) {
    std::filesystem::path file = ReportFile("save-diff");
    if (!diff.valid) DebugAnswer::Miss("pair of saves that read");
    else if (diff.log.WriteToFile(file))
        DebugAnswer::ShowPath(fmt::format("{} differences", diff.CountDifferences()), file);
}

// A button that compares the save in the chosen slot with the running game.
Row AgainstSlot(const char* label, void (*compare)(const SaveFile& kept, const SaveFile& now)) {
    // Only the comparing function is captured. The slot is looked up at each press.
    return Row::Button(label, [compare] {
        // The slot is read before the running game is saved, so the kept side is what the slot
        // held at the press.
        SaveFileIO::ReadSave kept = SaveFileIO::ReadSaveFileFromFilename(LocalSaveLoader::SlotPath(chosenSlot));
        // GameNow runs only when the slot could be read, so a slot without a save does not cause
        // the game to be saved.
        kept.result == SaveFileIO::LoadResult::Success ? compare(kept.save, GameNow())
                                                       : DebugAnswer::Miss("save in that slot");
    });
}

// The kept save goes first and the running game second, and the two labels follow the same order.
// Swapping one pair without the other would turn the report around.
void Compare(const SaveFile& kept, const SaveFile& now) {
    WriteReport(ComputeSaveDiff(kept, now, SaveDiffMask_All, false, chosenSlot, "now"));
}

// Has the same parameters as Compare, so that AgainstSlot can take either. The path is shown only
// when the call reports that it succeeded.
void ListLostKeys(const SaveFile& kept, const SaveFile& now) {
    std::filesystem::path file = ReportFile("lost-keys");
    if (LogDiffKeysToFile(file, kept, now, *chosenSlot, "now", true)) DebugAnswer::ShowPath("The keys are in", file);
}

void CompareMainSlots() {
    // The wait matters: the slots are to be compared after the save has ended and not in the
    // middle of it.
    SaveSystem::SaveGameAndWait();
    WriteReport(CompareSaveSlots(SaveFileIO::SaveSlot1, SaveFileIO::SaveSlot2));
}

void DescribeFiles() {
    using namespace SaveFileIO;
    // Gives one answer for each slot, with the deep backup first and slot 1 last.
    for (int slot : {SaveSlotDeepBackup, SaveSlot2, SaveSlot1})
        DebugAnswer::Say("{} {}", GetVersionFromFile(GetSaveSlotFilename(slot)),
                         DebugDescribeFile(GetSaveSlotFilename(slot)));
}

void WriteJson() {
    SaveSystem::SaveGameAndWait();
    DebugAnswer::ShowPath(fmt::format("{} slots are written to", SaveToJson::SaveJSON()), application().dataFolder);
}

// Speaks up only on a refusal; success gives no answer from here.
void ReadJson() {
    if (!SaveToJson::LoadJSON()) DebugAnswer::Refuse("The JSON was not taken; the log says why");
}

// The path is a common beginning for the names of the test's files, inside the data folder.
// GameNow saves the game before the test starts.
void RoundTrip() {
    std::filesystem::path files = application().dataFolder / "round-trip";
    if (Quill::SaveMagic::SaveFileMagic::Test(GameNow(), files)) DebugAnswer::ShowPath("Its files begin with", files);
}

void GoBackToDeepBackup() {
    if (!SaveMaintenance::ReplaceSaveFilesWithBackup()) DebugAnswer::Miss("deep backup that reads");
}

// A button that wipes progress and loads the scene anew, which still shows the items of before.
Row Wipe(const char* label, void (*wipe)()) {
    return Row::Button(label,
                       [wipe] {
                           // The wipe has to come before the load, so that the scene is built from
                           // the emptied progress.
                           wipe();
                           world().Load("Main");
                       })
        .In(MAIN);
}

const DebugGroup canned(DebugPage::Saves, "Canned saves", []() -> Rows {
    // Has to run before the manifest is looked at. Without a manifest the group is a single line
    // of text, and the rows below, which rely on it, are not built.
    testSaves->Init();
    if (!testSaves->manifest)
        return {Row::Line([] { return "There are none yet: scripts/build default canned-saves"; })};
    auto remember = [] { testSaves->Save(); };
    // A file name belongs to its folder, so choosing another folder clears the file before the
    // choice is stored.
    auto showFirstFile = [] {
        testSaves->file.clear();
        testSaves->Save();
    };
    // Folders and files are asked for through functions, so the list of files can follow the
    // folder chosen above it.
    return {Row::Choice(
                "Folder", [] { return testSaves->Folders(); }, testSaves->folder, showFirstFile),
            Row::Choice(
                "File", [] { return testSaves->Files(); }, testSaves->file, remember),
            Row::Button("Load the file", [] { testSaves->OnClick(); }),
            Row::Choice("Template", LocalSaveLoader::Templates, chosenTemplate),
            Row::Button("Load the template", [] { LocalSaveLoader::LoadTemplateSaveFile(*chosenTemplate); })};
});

const DebugGroup slots(DebugPage::Saves, "Own slots", []() -> Rows {
    return {Row::Choice("Slot", LocalSaveLoader::CustomSlots, chosenSlot),
            Row::Button("Save to the slot", [] { LocalSaveLoader::SaveTo(chosenSlot); }),
            Row::Button("Load the slot", [] { LocalSaveLoader::LoadCustomSaveFile(chosenSlot); }),
            AgainstSlot("Compare with it", Compare), AgainstSlot("Keys lost since", ListLostKeys)};
});

// The three Log rows call GameNow inside their actions, so the game is saved at the press and not
// when the rows are built.
const DebugGroup record(DebugPage::Saves, "The record", []() -> Rows {
    return {Row::Button("Data folder", LocalSaveLoader::ShowSavesDir),
            Row::Button("Describe files", DescribeFiles),
            Row::Button("Compare main slots", CompareMainSlots),
            Logging("Log values", [] { Debug_PrintNonZeroFields(GameNow(), "debug menu"); }),
            Logging("Log texts", [] { PrintSaveStatus(GameNow()); }),
            Logging("Log keys", [] { LogSourceOfKeys(GameNow()).PrintToEngineLog(false); }),
            Row::Switch("Log hashes", SaveFileIO::LogSaveLoadAndHashes),
            Row::Button("Write JSON", WriteJson),
            Row::Button("Read JSON", ReadJson),
            Row::Button("JSON round trip", RoundTrip),
            Wipe("Wipe the dinosaurs", SaveMaintenance::WipeDinoData),
            Wipe("Wipe the Beyond", SaveMaintenance::WipeBeyondData),
            Row::Button("Go back to the deep backup", GoBackToDeepBackup),
            Row::Button("Cut inflated values", UIFileMaintenance::CleanSaveFile).In(MAIN).Closing()};
});

}   // namespace

}   // namespace game::DebugTables
