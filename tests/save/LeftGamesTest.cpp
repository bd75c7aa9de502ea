#include "core/GameScene.h"
#include "economy/TimeManager.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "items/ItemInfo.h"
#include "save/DeleteSave.h"
#include "save/SaveFileIO.h"
#include "save/SaveNotices.h"
#include "save/SaveRestore.h"
#include "save/SaveSystem.h"
#include "support/Stage.h"
#include "support/files/SaveFolder.h"

namespace game {

using namespace SaveFileIO;

namespace {

// Several people take turns in one data folder. A game is known by who plays it, and its states by what was done.
class LeftGames : public Stage, protected SaveFolder {
protected:
    struct State {
        int player = 0, deeds = 0;
        auto operator<=>(const State&) const = default;
    };

    LeftGames() { engine::clocks().DetachUtc(engine::TimePoint::UnixSeconds(1e9)); }
    ~LeftGames() override {
        GameScene::InvalidateSimulation();
        ItemInfo::Clean();
    }

    // What the next scene does with the save that it finds.
    void Start() {
        GameScene::SetSimulation(SimulationOrigin::MainSimulation);
        ItemInfo::Clean();
        ItemInfo::RegisterMe({.type = "item_dna"});
        ASSERT_TRUE(SaveSystem::InitSave());
        SaveSystem::CompleteSaveDeletion();
    }
    static State Of(const SaveFile& save) {
        auto value = [&](const char* key) { return save.stateVars.Has(key) ? *save.stateVars.Find(key) : 0; };
        return {value("player"), value("deeds")};
    }
    static State Live() { return Of(SaveSystem::save()); }

    void Play(int player, double minutes) {
        SaveSystem::statesDictionary().Set("player", player);
        ++SaveSystem::statesDictionary()["deeds"];
        engine::clocks().PassFrame(minutes * 60);
        clock.PassUtc(engine::Duration::Seconds(minutes * 60));
        TimeManager::instance().totalTimePlayed += engine::Duration::Seconds(minutes * 60);
        ASSERT_TRUE(SaveSystem::SaveGameAndWait());
        SaveRestore::CheckToSaveBackup();
        DateNewFiles();
    }
    void Load(const std::filesystem::path& file) {
        ASSERT_TRUE(SaveRestore::RestoreSave(file)) << file;
        DateNewFiles();
        Start();
    }
    void Load(SaveFile record) {
        ASSERT_TRUE(SaveRestore::RestoreSave(std::move(record)));
        DateNewFiles();
        Start();
    }
    void StartAnew() {
        ASSERT_TRUE(DeleteSave::DeleteWithCubes());
        DateNewFiles();
        Start();
    }

    // Files get the test's time: its weeks take a second.
    void DateNewFiles() {
        using namespace std::chrono;
        auto now = file_clock::from_sys(sys_seconds(seconds(int64_t(engine::clocks().Utc().UnixSeconds()))));
        for (auto& file : std::filesystem::directory_iterator(folder.path))
            if (file.last_write_time() > now) std::filesystem::last_write_time(file, now);
    }

    static std::map<State, std::filesystem::path> Kept() {
        std::map<State, std::filesystem::path> kept;
        for (const std::filesystem::path& file : SaveRestore::ReplacedSaves())
            kept.emplace(Of(ReadSaveFileFromFilename(file).save), file);
        return kept;
    }

    void PlayForMonths(engine::Random dice) {
        auto draw = [&](int sides) { return int(dice.Range(0, sides)); };
        for (auto& file : std::filesystem::directory_iterator(folder.path)) std::filesystem::remove_all(file);
        std::vector<int> family = {1, 2, 3, 4};   // who plays which game
        std::map<int, State> last;                // the last state of each game, also of those that were given up
        std::map<int, SaveFile> cloud;
        int games = 4;
        Start();
        for (int player : family) {
            if (player > 1) StartAnew();
            Play(player, 40);
            last[player] = Live();
        }
        for (int turn = 0; turn < 30; ++turn) {
            int& player = family[size_t(draw(4))];
            SCOPED_TRACE(fmt::format("turn {}, player {}", turn, player));
            if (Live().player != player) Load(Kept().at(last[player]));
            ASSERT_EQ(Live(), last[player]);
            std::vector<std::filesystem::path> backups = SaveRestore::AutomaticBackups();
            switch (draw(10)) {
                case 0:   // tries one backup after another for some minutes, and goes back
                    for (const std::filesystem::path& backup : backups) {
                        Load(backup);
                        engine::clocks().PassFrame(draw(5) * 60);
                    }
                    if (Live() != last[player]) Load(Kept().at(last[player]));
                    break;
                case 1:   // begins anew from somebody's backup
                    if (games == 8 || backups.empty()) break;
                    Load(backups[size_t(draw(int(backups.size())))]);
                    player = ++games;
                    break;
                case 2: cloud[player] = SaveSystem::save(); break;
                case 3:   // has played on at another computer
                    if (!cloud.contains(player)) break;
                    cloud[player].stateVars["deeds"] += 1000;
                    cloud[player].customVars.Set("totalTimePlayed", "1000000");
                    Load(cloud[player]);
                    break;
                case 4:
                    if (games == 8) break;
                    StartAnew();
                    player = ++games;
                    break;
                case 5:   // the computer stops while another game is loaded
                    ASSERT_TRUE(SaveRestore::KeepReplacedSave());
                    Start();
                    break;
                case 6: Start(); break;
                default: break;
            }
            Play(player, draw(5) == 0 ? 120 : 3);
            last[player] = Live();
            clock.PassUtc(engine::Duration::Seconds(draw(20) * 3600));
            std::map<State, std::filesystem::path> kept = Kept();
            for (auto& [game, state] : last) ASSERT_TRUE(state == Live() || kept.contains(state)) << "game " << game;
        }
    }
};

}   // namespace

TEST_F(LeftGames, AreKeptUntilTheyAreLoaded) {
    Start();
    Play(1, 600);
    StartAnew();
    for (int turn = 0; turn < 50; ++turn) {
        int player = 2 - turn % 2;
        Play(player, player == 1 ? 600 : 0.5);
        State left = Live();
        Load(SaveRestore::ReplacedSaves().at(0));
        ASSERT_EQ(Kept().size(), 1u);
        ASSERT_TRUE(Kept().contains(left)) << "turn " << turn;
    }
}

TEST_F(LeftGames, MakeWayInAFullListForLongerOnesOfTheSameGame) {
    Start();
    auto fill = [&](int first, int last, const std::string& id) {
        for (int number = first; number <= last; ++number) {
            SaveFile other = SaveFile::Fresh();
            other.stateVars.Set("player", 1000 + number);
            other.customVars.Set("totalTimePlayed", std::to_string(number == 50 ? 60 : 36000 + number));
            if (!id.empty()) other.customVars.Set("kGuid", id);
            WriteSaveToFilename(SaveRestore::GetReplacedSavePath(number), other);
            std::chrono::sys_seconds written{std::chrono::seconds(number)};
            last_write_time(SaveRestore::GetReplacedSavePath(number), std::chrono::file_clock::from_sys(written));
        }
    };
    fill(1, 100, "");
    Play(1, 60);
    StartAnew();
    EXPECT_TRUE(Kept().contains(State{1, 1}));
    EXPECT_FALSE(Kept().contains(State{1050, 0})) << "of a hundred games the shortest has made way";

    fill(1, 100, "");
    fill(20, 30, "one game");
    Play(2, 60);
    Load(SaveRestore::GetReplacedSavePath(20));
    EXPECT_EQ(Live().player, 1020);
    EXPECT_TRUE(Kept().contains(State{2, 1}));
    EXPECT_FALSE(Kept().contains(State{1021, 0})) << "the oldest copy, but for the one that was loaded";
    EXPECT_EQ(Kept().size(), 99u);
}

// Whatever the people of a family do, for months: the last state of each game is there.
TEST_F(LeftGames, OfAFamilyOutlastMonthsOfAnyDeeds) {
    for (uint64_t seed = 1; seed <= 3; ++seed) {
        SCOPED_TRACE(fmt::format("seed {}", seed));
        PlayForMonths(engine::Random(seed));
        if (HasFatalFailure()) return;
    }
}

}   // namespace game
