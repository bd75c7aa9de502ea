#include <gmock/gmock.h>

#include "economy/Calculator.h"
#include "engine/system/Files.h"
#include "items/ItemInfo.h"
#include "prestige/rules/LegacyProtocolConversion.h"
#include "save/SaveFileIO.h"
#include "save/SaveSystem.h"
#include "save/tools/SaveDiff.h"
#include "save/tools/SaveHashes.h"
#include "save/tools/SaveKeys.h"
#include "save/tools/SaveLoadSession.h"
#include "save/tools/SaveMaintenance.h"
#include "save/tools/SaveToJson.h"
#include "support/WholeGame.h"
#include "support/files/SampleSave.h"

using namespace engine;
using namespace game::SaveFileParserUtil;
using testing::HasSubstr;
using testing::Not;

namespace game {
namespace {

using enum SaveFieldDiff;
namespace Magic = Quill::SaveMagic::SaveFileMagic;

TEST(SaveDiffs, PutEachEntryIntoItsClass) {
    struct Case {
        const char *a, *b;
        SaveFieldDiff kind;
        bool isListed;
    };
    for (auto [a, b, kind, isListed] : {Case{nullptr, "0", DefaultValueAddedInB, false},
                                        {nullptr, "5", AddedInB, true},
                                        {"", nullptr, DefaultValueAddedInA, false},
                                        {"5", nullptr, AddedInA, true},
                                        {"0.0", "0.0", DefaultValued, false},
                                        {"0", "0.0", Different, true},
                                        {"5", "5", Same, false}}) {
        SCOPED_TRACE(int(kind));
        SaveFile saveA, saveB;
        if (a) saveA.customVars.Set("key", a);
        if (b) saveB.customVars.Set("key", b);
        SaveDiff diff = ComputeSaveDiff(saveA, saveB);
        EXPECT_EQ(diff.customVars.Find("key")->kind, kind);
        EXPECT_EQ(diff.CountDifferences(), isListed);
        std::string lines = fmt::format("\t\tA = {}\n\t\tB = {}\n", a ? a : "null", b ? b : "null");
        EXPECT_EQ(diff.log.ToString().find(lines) != std::string::npos, isListed);
    }
}

TEST(SaveDiffs, ReportTheSectionsOfTheirMask) {
    SaveFile a = SampleSave(), b = a;
    b.dinoItems["a_dna"].automationLevel = 7;
    b.dinoItems["item_of_nobody"].progress = 0.5;
    b.dinoRanks = {a.dinoRanks[0], a.dinoRanks[1], {}, {.completed = 1}};
    b.timers["CardStore"].duration = 90000.5_s;
    b.mainItems.Clear();

    SaveDiff diff = ComputeSaveDiff(a, b, SaveDiffMask_Dino | SaveDiffMask_Misc, false, "before");
    EXPECT_TRUE(diff.mainItems.IsEmpty());
    for (const char* line :
         {"FilterMask: 0x24\nSave A:\n\tFriendlyName: before\n", "dinoItems counts: Same: 1, Different: 1, \n",
          "\t[3]: AddedInB\n", "dinoRanks a.Count = 2, b.Count=4\n",
          "\t\tB = {02/28/2026 00:00:00, 1.01:00:00.5000000}\n",
          "Totals: 8, same=4, defaulted_total=1, default_same=0, defaultAddedInA=0, "
          "defaultAddedInB=1, allDiff=3, diff=2, addedA=0, addedB=1, error=0\n"})
        EXPECT_THAT(diff.log.ToString(), HasSubstr(line));
}

TEST(TaskLogs, CountTheirEntriesAndPrintAsGraveAsTheWorst) {
    LogWatch printed;
    TaskLog log;
    log.Log("one");
    log.Log("two");
    log.LogWarning("three");
    log.LogCounts();
    log.PrintToEngineLog(false);
    ASSERT_EQ(printed.Lines().size(), 1u);
    EXPECT_EQ(printed.Lines()[0].level, LogLevel::Warning);
    EXPECT_EQ(printed.Lines()[0].text, "one\ntwo\nWARN: three\nTotal Logged: 3, Logs: 2, Warns: 1, Errors: 0\n");
}

TEST(SaveLoadSessions, TellAgainWhatWentWrong) {
    LogWatch printed;
    SaveLoadSession& session = SaveLoadSession::GetReadSession();
    session.LogError("bank", "no number");
    session.LogExceptionError("", "no file", std::runtime_error("it is gone"));
    session.PrintErrors();
    EXPECT_EQ(printed.Count("no number, key='bank'"), 2);
    EXPECT_EQ(printed.Count("it is gone"), 2);
    EXPECT_EQ(session.CountErrors(), 2);
    EXPECT_FALSE(SaveLoadSession::GetReadSession().HadErrors());
}

TEST(SaveFilters, LeaveOutRanksAndMissions) {
    SaveFile::Ranks ranks(2);
    ranks[1] = {.completed = 1, .missions = {{.earned = 1}, {.earned = 2}}};
    auto isEmpty = [](const RankSaveData& rank) { return rank.missions.empty(); };
    auto isSmall = [](const RankSaveData&, const MissionSaveData& mission) { return mission.earned < 2; };
    SaveFile::Ranks copy = SaveFilterUtil::FilteredRankSDListCopy(ranks, isEmpty, isSmall);
    EXPECT_EQ(copy, (SaveFile::Ranks{{.completed = 1, .missions = {{.earned = 2}}}}));
    EXPECT_EQ(SaveFilterUtil::FilteredRankSDListCopy(ranks, nullptr, isSmall), ranks);
}

TEST(SaveKeys, NameFilesByTheirMoment) {
    TimePoint day = TimePoint::Date(2026, 2, 8);
    EXPECT_EQ(ComputeFilenameFriendlyDateTime(day + 25509.045_s), "2026_2_8-@07_05_09045");
    EXPECT_EQ(ComputeFilenameFriendlyDateTime(day + 1800.5_s), "2026_2_8-@0000_30_00500");
}

TEST(SaveKeys, PrintOnlyWhatIsNotZero) {
    SaveFile save;
    save.customVars.Set("zero", "0");
    save.customVars.Set("nearly", "0.0");
    save.mainItems.Set("unowned", {});
    save.dinoItems.Set("owned", ItemSaveData(15));
    save.timers.Set("idle", {TimePoint::UnixSeconds(0), {}});
    LogWatch printed;
    Debug_PrintNonZeroFields(save, "tag");
    EXPECT_EQ(
        printed.Lines().at(0).text,
        "SAVEDEBUG: debug nz - 'tag' - for save: \n\tcustomVars: \n\t\tnearly: '0.0'\n\tnum custom vars nz: 1\n"
        "\tdinoItems: \n\t\towned: owned: 1.5 E 1, dvar1: 0, progress: 0dvars=<null>\n\tdinoItems: num items: 1\n");
}

class SaveTools : public WholeGame {
protected:
    static SaveFile Slot(int slot) { return SaveFileIO::ReadSaveSlotFromFile(slot).save; }
};

TEST_F(SaveTools, FilesThatDontReadAreNotCompared) {
    ExpectError("A or B failed to be read! lrA=MissingFile, lrB=MissingFile");
    EXPECT_FALSE(CompareSaveSlots(0, 1).valid);
}

TEST_F(SaveTools, AFileTellsItsVersionAndPlayTimeOrWhyNot) {
    SaveFile save;
    SaveFileIO::WriteSaveToFilename(folder / "bare", save);
    save.customVars.Set("saveVersion", "1_2");
    save.customVars.Set("totalTimePlayed", "90.5");
    SaveFileIO::WriteSaveToFilename(folder / "whole", save);
    EXPECT_EQ(GetVersionFromFile(folder / "whole"), "1_2");
    EXPECT_EQ(GetPlayTimeFromFile(folder / "whole"), 90.5_s);
    for (auto [file, version] : {std::pair("bare", "Version key missing"), std::pair("none", "File not found")}) {
        EXPECT_EQ(GetVersionFromFile(folder / file), version);
        EXPECT_LT(GetPlayTimeFromFile(folder / file), Duration());
    }
}

TEST_F(SaveTools, AKeyThatMovedIsLostAndOneInTwoSectionsIsToldOnce) {
    SaveFile before;
    before.customVars.Set("twice", "1");
    before.mainItems.Set("twice", {});
    SaveFile after = before;
    before.mainItems.Set("moved", {});
    after.metaVars.Set("moved", {});
    ASSERT_TRUE(LogDiffKeysToFile(folder / "keys.txt", before, after, "old", "", true));
    EXPECT_THAT(*ReadFile(folder / "keys.txt"),
                testing::EndsWith("# removed keys: 1\nmainItems: moved\n" + std::string(37, '=') +
                                  "\nERROR: Duplicate Key Warnings:\n"
                                  "ERROR: \tduplicate key in mainItems: twice, also in CustomVar\n"));
}

TEST_F(SaveTools, JsonReadsBackAllThatItHasAPlaceFor) {
    SaveFile save = SampleSave();
    save.dinoItems["endless"] = ItemSaveData(BigNumber::Infinity());
    save.dinoItems["endless"].progress = -std::numeric_limits<double>::infinity();
    ASSERT_TRUE(Magic::Test(save, folder / "trip"));
    EXPECT_EQ(ReadFile(folder / "trip.json"), ReadFile(folder / "trip.2.json"));
    SaveFile copy = Magic::DeepCopy(save);
    EXPECT_EQ(SaveFileIO::GenerateSHA256Hash(copy), SaveFileIO::GenerateSHA256HashFromFile(folder / "trip.json.GD"));

    save.mainItems = save.beyondPrestigeItems = {};
    save.beyondPresigeRanks.clear();
    save.stateVars.Clear();
    save.primaryMissions.reset();
    EXPECT_TRUE(copy == save);
}

TEST_F(SaveTools, AnEditedDumpBecomesTheGameAndIsDeleted) {
    Open();
    Calculator::GivePayment(Cry::MakeC(41));
    SaveSystem::ReplaceSave((SaveSystem::SaveGameAndWait(), SaveSystem::save()));   // in both slots
    Open();
    ASSERT_EQ(SaveToJson::SaveJSON(), 2);
    std::filesystem::path values = folder / "savedCustomVars.json";
    WriteFile(values, ReplaceAll(*ReadFile(values), "\"bank_c\": \"41\"", "\"bank_c\": \"77\""));
    std::filesystem::remove(folder / "savedTimers.json");

    ASSERT_TRUE(SaveToJson::LoadJSON());
    Pass(1);
    EXPECT_EQ(Calculator::bank().c, 77);
    EXPECT_EQ(gameLog.Count("Missing Timer JSON"), 1);
    EXPECT_FALSE(exists(values));
    EXPECT_TRUE(exists(folder / "savedBeyondItem.json"));
}

TEST_F(SaveTools, BrokenJsonChangesNoSlot) {
    ExpectError("the save stays as it is");
    OpenWithoutScene();
    WriteFile(folder / "savedCustomVars.json", R"({"bank_c": "77"})");
    for (const char* broken : {"{\"CardStore\": {", "null", "[]", R"({"CardStore": {"startTime": 1}})"}) {
        SCOPED_TRACE(broken);
        WriteFile(folder / "savedTimers.json", broken);
        EXPECT_FALSE(SaveToJson::LoadJSON());
        EXPECT_EQ(*Slot(SaveFileIO::GetCurrentSaveSlotIndex()).customVars.Find("bank_c"), "0");
        EXPECT_TRUE(exists(folder / "savedCustomVars.json"));
    }
}

TEST_F(SaveTools, ASlotThatDoesntReadGetsNoDump) {
    ExpectError("gets no dump");
    SaveFileIO::WriteSaveSlotToFile(0, SampleSave());
    WriteFile(SaveFileIO::GetSaveSlotFilename(1), "cut");
    EXPECT_EQ(SaveToJson::SaveJSON(), 1);
    EXPECT_THAT(Files(), Not(testing::Contains("savedCustomVars2.json")));
}

TEST_F(SaveTools, AWipedSimulationBeginsAnew) {
    OpenWithoutScene(SimulationOrigin::Dinosaurs);
    ItemInfo::FindItem("stat_dino_rank").SetOwned(9);
    SaveSystem::SaveGameAndWait();
    OpenWithoutScene();
    SaveMaintenance::WipeDinoData();
    Frame();
    Kill();
    EXPECT_TRUE(Slot(SaveFileIO::GetCurrentSaveSlotIndex()).dinoItems.IsEmpty());
    OpenWithoutScene(SimulationOrigin::Dinosaurs);
    EXPECT_EQ(ItemInfo::GetCurrentRank(), 1);
}

}   // namespace
}   // namespace game
