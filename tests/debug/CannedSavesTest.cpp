/*
 * Plays through the ways in which a stored game replaces the running one: slots and templates, the
 * QA manifest, the convention panel, press saves and jumps in the Beyond. The tests put save files
 * on disk, some of them cut or faulty, then load them through the debug page, a panel or the
 * loader itself. Settle() follows a load that should succeed, before the new state is read. Where
 * a load must fail, the tests check that the running game, its file or its screen is as before.
 * Expected errors are announced before the step that logs them.
 */
#include <gmock/gmock.h>

#include "beyond/rules/Beyond.h"
#include "core/Constants.h"
#include "core/GameScene.h"
#include "debug/rules/BeyondDebugController.h"
#include "debug/rules/BeyondJumpSaves.h"
#include "debug/rules/PressSaveManager.h"
#include "debug/saves/BeyondJumpUI.h"
#include "debug/saves/CannedSaveMaker.h"
#include "debug/saves/ConventionSaveManager.h"
#include "economy/Calculator.h"
#include "engine/canvas/Image.h"
#include "engine/system/Files.h"
#include "missions/rules/MissionController.h"
#include "save/SaveFileIO.h"
#include "save/SaveRestore.h"
#include "save/SaveSystem.h"
#include "save/nrbf/Document.h"
#include "support/worlds/Debugging.h"
#include "ui/UIManager.h"
#include "ui/kit/UIButtonBase.h"
#include "ui/panels/UIBasePanel.h"

using namespace engine;
using std::filesystem::path;

namespace game {
namespace {

// These tests tell games apart by their logits.
class CannedSaving : public Debugging {
protected:
    // Reads back the number that Can() puts into a file, so the mark tells which file is being
    // played.
    static double Mark() { return Item("stat_durire").owned(); }
    static void Write(const path& file, std::string_view text) {
        create_directories(file.parent_path());
        WriteFile(file, text);
    }
    // Writes a fresh save that differs only in its mark. The folder has to exist before the file
    // is written.
    static void Can(const path& file, int mark) {
        SaveFile save = SaveFile::Fresh();
        save.metaVars.Set("stat_durire", ItemSaveData(mark));
        create_directories(file.parent_path());
        SaveFileIO::WriteSaveToFilename(file, save);
    }
    // Half a file still begins like a real save, so the fault shows only while it is being read.
    static void Cut(const path& file) { resize_file(file, file_size(file) / 2); }
};

TEST_F(CannedSaving, ASlotBringsBackTheOldStateAlsoAfterARestart) {
    Open("lte_template");
    Item("stat_durire").SetOwned(7);
    OpenPage(DebugPage::Saves);
    EXPECT_EQ(List("Slot").Options().size(), 17u);
    Choose("Slot", "custom-save-7");
    ASSERT_TRUE(Tap("Save to the slot"));
    // The running game moves on to 8, so that a 7 after loading can only come from the slot.
    Item("stat_durire").SetOwned(8);
    Pass(30, 0.1);

    ASSERT_TRUE(Tap("Load the slot"));
    Settle();
    EXPECT_TRUE(GameScene::IsDinosaurSim());
    EXPECT_EQ(Mark(), 7);
    // The game that was replaced is not lost: it is put aside with its 8 as the first of the
    // replaced saves.
    SaveFile left = SaveFileIO::ReadSaveFileFromFilename(SaveRestore::ReplacedSaves().at(0)).save;
    EXPECT_EQ(left.metaVars["stat_durire"].bigOwned, 8);
    // The restart shows that the slot's game also became the saved one and wasn't just held in
    // memory.
    Restart();
    EXPECT_EQ(Mark(), 7);
}

TEST_F(CannedSaving, ACutFileChangesNothing) {
    ExpectError("Error loading");
    for (const path& file : {LocalSaveLoader::TemplatePath("cut"), LocalSaveLoader::SlotPath("custom-save-4")}) {
        Can(file, 5);
        Cut(file);
    }
    Open();
    int64_t starts = GameScene::StartCount();
    EXPECT_FALSE(LocalSaveLoader::LoadTemplateSaveFile("cut"));
    EXPECT_FALSE(LocalSaveLoader::LoadCustomSaveFile("custom-save-4"));
    // Nothing was written to this slot; a missing file has to fail just like a cut one.
    EXPECT_FALSE(LocalSaveLoader::LoadCustomSaveFile("custom-save-5"));
    Pass(1);
    // An unchanged count means that no scene was started for any of the refused files.
    EXPECT_EQ(GameScene::StartCount(), starts);
    EXPECT_TRUE(SaveSystem::SaveGameAndWait());
}

TEST_F(CannedSaving, AFailedWriteLeavesTheGameRunningAndSaving) {
    for (const char* fault : {"can't be written", "was not copied", "it can't be put in place"}) ExpectError(fault);
    Can(LocalSaveLoader::TemplatePath("whole"), 5);
    Open();
    int64_t starts = GameScene::StartCount();
    // A folder that isn't empty stands at each path for a replaced save, so the running game can't
    // be put aside. The load must then give up, although the template itself is whole.
    for (int number = 1; number <= SaveRestore::MAX_REPLACED_SAVES; ++number)
        create_directories(SaveRestore::GetReplacedSavePath(number) / "in the way");
    EXPECT_FALSE(LocalSaveLoader::LoadTemplateSaveFile("whole"));
    Pass(1);
    EXPECT_EQ(GameScene::StartCount(), starts);
    // The 2 has to reach the disk after the failed load, since the restart reads it from there.
    Item("stat_durire").SetOwned(2);
    EXPECT_TRUE(SaveSystem::SaveGameAndWait());
    Restart();
    EXPECT_EQ(Mark(), 2);
}

TEST_F(CannedSaving, TheManifestOffersItsFilesAndTheChoiceIsRemembered) {
    ExpectError("would leave its folder");
    // One folder and two names in "second/" point outside the saves. Only these are left out; the
    // good names beside them are still offered.
    Write(
        QADebugSaveManager::GetQATestManifestJSONFilename(),
        R"({"dirs": [{"relPath": "first", "filenames": ["a.gd"]}, {"relPath": "../..", "filenames": ["savedGames.gd"]},
                       {"relPath": "second/", "filenames": ["x.gd", "../a.gd", "/etc/passwd", "y.gd"]}]})");
    // Only y.gd exists on disk. The lists come from the manifest, so x.gd is offered all the same.
    Can(QADebugSaveManager::GetQASavesDir() / "second/y.gd", 9);
    Open();
    OpenPage(DebugPage::Saves);
    EXPECT_THAT(List("Folder").Options(), testing::ElementsAre("first", "second/"));
    Choose("Folder", "second/");
    EXPECT_THAT(List("File").Options(), testing::ElementsAre("x.gd", "y.gd"));
    Choose("File", "y.gd");
    ASSERT_TRUE(Tap("Load the file"));
    Settle();
    EXPECT_EQ(Mark(), 9);

    Pass(5);
    Restart();
    OpenPage(DebugPage::Saves);
    // The value is the index in the list: y.gd comes second, so 1.
    EXPECT_EQ(List("File").Value(), 1);
}

using PlayThroughToCannedSaves = CannedSaving;

TEST_F(PlayThroughToCannedSaves, EachLoadsAndALateOneCanBePlayed) {
    OpenWithoutScene();
    // This produces the templates, the QA files with their manifest and the press saves that the
    // rest of the test reads.
    ASSERT_TRUE(CannedSaveMaker::Make("future"));
    Restart();
    EXPECT_THAT(LocalSaveLoader::Templates(), testing::IsSupersetOf({"new-player", "breach"}));
    EXPECT_TRUE(PressSaveManager::CheckPressModeOnce());

    auto manifest = QADebugSaveManager::TryReadManifestObject().value();
    for (const auto& [dir, files] : manifest) {
        for (const std::string& file : files) {
            SCOPED_TRACE(file);
            ASSERT_TRUE(LocalSaveLoader::LoadSaveFromFile(QADebugSaveManager::GetQASavesDir() / dir / file, "QA Test"));
            Settle();
            EXPECT_TRUE(SaveSystem::HasGame());
            // The count is compared with a bool: 1 for a name that starts with "after", 0 for the
            // others.
            if (file.ends_with("first-reboot.gd"))
                EXPECT_EQ(Calculator::GetMainSimPrestigeCount(), file.starts_with("after"));
        }
    }

    OpenPage(DebugPage::Saves);
    Choose("Folder", "story");
    Choose("File", "future.gd");
    ASSERT_TRUE(Tap("Load the file"));
    Settle();
    EXPECT_TRUE(Item("k_future_space").OwnsAnyAmountOf());
    ItemInfo& cheap = Item("item_amino_acid");
    // Waiting until the item can be paid for shows that the loaded game really runs and earns, not
    // just that it opens.
    PassUntil([&] { return Calculator::CanPlayerAffordItem(cheap); });
    EXPECT_TRUE(Calculator::BuyItem(cheap));
}

// -- At a fair

class AtAConvention : public CannedSaving {
protected:
    AtAConvention() {
        OverrideSetting("convention_mode", "on");
        OverrideSetting("convention_folder", "newplayer beyond");   // only the names of files may count
    }
    void SetUp() override {
        CannedSaving::SetUp();
        // Marks follow the order of the list: beyond 1, lategame 2, meso 3, newplayer 4.
        for (int mark = 1; const char* name : {"beyond.gd", "lategame.gd", "meso.gd", "newplayer.gd"})
            Can(ConventionSaveManager::ConventionSavesFolder() / name, mark++);
    }
};

TEST_F(AtAConvention, AVisitorPicksAGameAndItsFileSaysWhereItGoesOn) {
    Open();
    Pass(1);
    ASSERT_TRUE(ConventionSaveManager::IsPanelActive());
    // The panel has to lie above the black cover, or visitors would see only black.
    EXPECT_GT(RectOf(*FindLoadedObject("w_mesozoic")).canvas()->Order(), ui().black->rect().canvas()->Order());
    // Neither Escape nor the options may get in the way: the first tap below still has to reach
    // the panel.
    Hit(Key::Escape);
    ui().ShowOptions();
    Pass(1);
    struct Case {
        const char* button;
        SimulationOrigin simulation;
        double mark;
    };
    // The beginning must show 0, although newplayer.gd carries a 4.
    for (auto [button, simulation, mark] : {Case{"w_mesozoic", SimulationOrigin::Dinosaurs, 3},
                                            {"w_beyond", SimulationOrigin::Beyond, 1},
                                            {"save_pick_late", SimulationOrigin::MainSimulation, 2},
                                            {"save_pick_beginning", SimulationOrigin::MainSimulation, 0}}) {
        SCOPED_TRACE(button);
        // Each round starts with a payment, so a bank still holding 1000 afterwards would mean
        // that the last visitor's game leaked into the next.
        Calculator::GivePayment(Cry::MakeC(1000));
        ASSERT_TRUE(Tap(button));
        Settle();
        EXPECT_EQ(GameScene::Simulation(), simulation);
        EXPECT_EQ(Mark(), mark);
        EXPECT_LT(Calculator::bank().c, 1000) << "the visitor before has left their Varadodiz";
        EXPECT_FALSE(ConventionSaveManager::IsPanelActive());
        // Picking a game closes the panel, so it has to be opened again for the next round.
        ConventionSaveManager::i->OpenConventionSaveManager();
        Pass(1);
    }
}

TEST_F(AtAConvention, AFileThatDoesntReadWipesNothing) {
    ExpectError("Error loading convention");
    // Slot 0 is the game already on disk. Its 50 must come back after the restart, which it
    // couldn't if loading wiped it before reading the new file.
    Can(SaveFileIO::GetSaveSlotFilename(0), 50);
    Cut(ConventionSaveManager::ConventionSavesFolder() / "newplayer.gd");
    Open();
    ConventionSaveManager::i->OpenConventionSaveManager();
    EXPECT_FALSE(ConventionSaveManager::i->LoadSave("newplayer"));
    Restart();
    EXPECT_EQ(Mark(), 50);
}

// -- For the press

TEST_F(CannedSaving, APressFileWithoutSavesStaysRejectedAndFaultyEntriesGetStandIns) {
    for (const char* fault :
         {"null or zero saves", "missing saveTitle", "file not found", "3 Press Save(s) do not exist"})
        ExpectError(fault);
    Write(PressSaveManager::pressJsonfilename(), R"({"Caption": "Press", "Saves": []})");
    EXPECT_FALSE(PressSaveManager::CheckPressModeOnce());
    // The second call must not turn the earlier refusal into a yes. A file rewritten with saves in
    // it is accepted further down.
    EXPECT_FALSE(PressSaveManager::CheckPressModeOnce());

    Can(PressSaveManager::pressDir() / "start.gd", 1);
    // One good entry, named without its extension, stands beside a null, a path that leaves the
    // folder and a file that doesn't exist. The list as a whole is still accepted.
    Write(
        PressSaveManager::pressJsonfilename(),
        R"({"Desc": "Late", "Saves": [{"Filename": "start"}, null, {"Caption": "Out", "Filename": "../x.gd"}, {"Filename": "gone.gd"}]})");
    ASSERT_TRUE(PressSaveManager::CheckPressModeOnce());
    // A valid file alone doesn't switch the mode on. Until the setting does, there are no saves to
    // see.
    EXPECT_EQ(PressSaveManager::GetPressSaveCount(), 0);
    EXPECT_EQ(PressSaveManager::GetPressCaption(), "Not Press Mode");

    OverrideSetting("press_mode", "on");
    EXPECT_EQ(PressSaveManager::GetPressDesc(), "Late");
    EXPECT_EQ(PressSaveManager::DummyPressConfig(2).Saves.back().Caption, "null save 2");
    EXPECT_TRUE(PressSaveManager::GetPressSave(0)->fileDetected);
    // Faulty entries keep their places, so indexes still match the file: the null is 1, and the
    // refused path is 2 and keeps its caption "Out".
    for (int index = 0; const char* caption : {"Press Save #0", "null save 1", "Missing Save 2: Out"})
        EXPECT_EQ(PressSaveManager::GetPressSave(index++)->Caption, caption);
}

TEST_F(CannedSaving, TheScreenComesBackWhenAPressSaveFails) {
    ExpectError("cut.gd");
    OverrideSetting("press_mode", "on");
    Write(PressSaveManager::pressJsonfilename(), R"({"Saves": [{"Filename": "cut.gd"}, {"Filename": "end.gd"}]})");
    Can(PressSaveManager::pressDir() / "end.gd", 6);
    Write(PressSaveManager::pressDir() / "cut.gd", "cut");
    Open();
    // Goes to the choice of saves from a clean state each time, so it also works after a load that
    // failed.
    auto pick = [&](const char* button) {
        UIBasePanel::CloseAllPanels();
        Pass(1);
        ui().ShowOptions();
        Pass(1);
        FindLoadedObject("save_pick_title")->Get<UIButtonBase>()->TryPressButton();
        Pass(1);
        ASSERT_TRUE(Tap(button));
        Pass(1);
    };
    pick("save_pick_future");
    // The cover must be fully transparent again and input switched back on, or the player would be
    // stuck on a black screen.
    EXPECT_EQ(ui().black->GetColor().a, 0);
    EXPECT_TRUE(*UIManager::IsInputEnabled);
    pick("save_pick_end");
    Settle();
    EXPECT_EQ(Mark(), 6);
}

// -- Jumps in the Beyond

class BeyondJumps : public Debugging {
protected:
    using Jumps = BeyondJumpSaveController;

    // Ends a rank by way of RankUp, which also leaves the snapshot for it. The bank holds the rank
    // as its e amount, so a later jump shows which snapshot was applied.
    static void EndRank(int rank, BigNumber stardust) {
        BeyondDebugController::SetRank(std::to_string(rank));
        Calculator::SetBank(Cry::MakeA(stardust) + Cry::MakeE(rank));
        Beyond::RankUp();
    }
};

TEST_F(BeyondJumps, TheRanksThatWereLeftAreOfferedAndComeBack) {
    OpenWithoutScene(SimulationOrigin::Beyond);
    EndRank(19, 5);
    EndRank(21, BigNumber(3, 400));
    // Rank 21 is left a second time with far less. It must be offered once, and the earlier 3e400
    // must survive the 7.
    EndRank(21, 7);
    BeyondDebugController::SetRank("25");
    SaveSystem::SaveGame();
    Restart("lte_beyond");
    UIBasePanel::CloseAllPanels();
    BeyondJumpUI::ShowJumpPanel();
    Pass(1);
    EXPECT_THAT(List("Jump to choice").Options(), testing::ElementsAre("End of Rank 19", "End of Rank 21"));

    Choose("Jump to choice", "End of Rank 21");
    // A jump takes two taps, with time for the panel to change between them.
    ASSERT_TRUE(Tap("Jump!"));
    Pass(0.5);
    ASSERT_TRUE(Tap("Jump!"));
    Settle();
    EXPECT_EQ(ItemInfo::GetCurrentRank(), 21);
    EXPECT_EQ(Calculator::bank().a.Exponent(), 400);
    EXPECT_EQ(Calculator::bank().e, 21);
    EXPECT_FALSE(Item("s_horsehead").OwnsAnyAmountOf());
}

TEST_F(BeyondJumps, ASnapshotThatIsNotWholeAppliesNothing) {
    ExpectError("doesn't read");
    ExpectError("too large");
    ExpectError("is not applied");
    OpenWithoutScene(SimulationOrigin::Beyond);
    EndRank(19, 5);
    BeyondJumpSaveFile file = *Jumps::GetBeyondJumpFile(19);
    // Only this one field is wrong, so the refusal must come before any of the good ones is
    // applied.
    file.bankStardust = "much";
    EXPECT_FALSE(Jumps::LoadBeyondJumpFile(file, false));
    resize_file(Jumps::PathOf(19), file_size(Jumps::PathOf(19)) - 9);
    EXPECT_FALSE(Jumps::JumpTo(19));
    // The file grows to one byte over the limit, which is refused for its size.
    resize_file(Jumps::PathOf(19), nrbf::Document::MAX_SIZE + 1);
    EXPECT_FALSE(Jumps::JumpTo(19));
    // Ending rank 19 led to 20, and none of the three attempts may have moved it.
    EXPECT_EQ(ItemInfo::GetCurrentRank(), 20);
}

TEST_F(BeyondJumps, ANewVersionTakesATesterBackFromTheLastRankOnce) {
    OpenWithoutScene(SimulationOrigin::Beyond);
    BeyondDebugController::SetRank("30");
    // Finished in the running game only: the snapshot made for rank 29 must list this mission as
    // open.
    MissionController::GetMissionController()->missions()[0].complete = true;
    SaveSystem::SaveGame();
    Restart("lte_beyond");
    BeyondJumpSaveFile made = Jumps::GetBeyondJumpFile(29).value();
    EXPECT_EQ(made.beyondItems["s_cmb"].bigOwned, -1);
    EXPECT_FALSE(made.beyondRanks[29].missions[0].complete);

    // The false version has the same length as the real one, so the bytes after it keep their
    // places and the file still reads.
    std::string older(std::string_view(Constants::VERSION).size(), '0');
    std::string bytes = *ReadFile(Jumps::PathOf(29));
    WriteFile(Jumps::PathOf(29), bytes.replace(bytes.rfind(Constants::VERSION), older.size(), older));
    // An older version alone changes nothing; the tester goes back only with the flag set below.
    Restart("lte_beyond");
    EXPECT_EQ(ItemInfo::GetCurrentRank(), 30);

    Jumps::forceResetOnVersionUpdate = true;
    Open("lte_beyond");
    Settle();
    EXPECT_EQ(ItemInfo::GetCurrentRank(), 29);
    EXPECT_FALSE(*Jumps::showForcedTextUI);
    // The change of version is logged once, although the game was opened with the old file twice.
    EXPECT_EQ(gameLog.Count(older + "->"), 1);
}

}   // namespace
}   // namespace game
