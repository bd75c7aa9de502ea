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
};

}   // namespace

TEST_F(LeftGames, MakeWayOnlyForThoseThatWentOnFromThem) {
    Start();
    Play(1, 600);
    StartAnew();
    for (int turn = 0; turn < 50; ++turn) {
        int player = 2 - turn % 2;
        Play(player, player == 1 ? 600 : 4);
        State left = Live();
        for (auto& [other, file] : Kept())
            if (other.player != player) Load(file);
        ASSERT_TRUE(Kept().contains(left)) << "turn " << turn;
        ASSERT_EQ(Kept().size(), 2u) << "and each has one copy";
    }

    // Two ways on from the same copy are two games.
    std::filesystem::path old = SaveRestore::ReplacedSaves().at(1);
    SaveFile copy = ReadSaveFileFromFilename(old).save;
    std::set<State> ways;
    for (int way = 1; way <= 3; ++way) {
        Load(copy);
        SaveSystem::statesDictionary().Set("deeds", 1000 * way);
        Play(Live().player, 10);
        ways.insert(Live());
    }
    Load(SaveFile::Fresh());
    for (const State& way : ways) EXPECT_TRUE(Kept().contains(way)) << way.deeds;
}

// An older version on the same folder writes over places of its own choice, and passes on what it doesn't know.
TEST_F(LeftGames, FromOtherVersionsMakeWayAsOthersDo) {
    Start();
    Play(1, 60);
    Load(SaveFile::Fresh());
    Play(2, 60);
    std::filesystem::path first = SaveRestore::ReplacedSaves().at(0);
    SaveFile wentOn = ReadSaveFileFromFilename(first).save;
    wentOn.stateVars.Set("deeds", 100);
    WriteSaveToFilename(SaveRestore::GetReplacedSavePath(5), wentOn);
    SaveFile withoutId = SaveFile::Fresh();
    withoutId.stateVars.Set("player", 3);
    WriteSaveToFilename(SaveRestore::GetReplacedSavePath(4), withoutId);

    Load(first);
    Play(1, 60);
    Load(SaveRestore::GetReplacedSavePath(4));
    Play(3, 60);
    Load(first);
    std::vector<State> kept;
    for (auto& [state, file] : Kept()) kept.push_back(state);
    EXPECT_EQ(kept, (std::vector<State>{{1, 2}, {1, 100}, {2, 1}, {3, 1}}));
}

TEST_F(LeftGames, AreOneHundredAtMost) {
    Start();
    for (int number = 1; number <= SaveRestore::MAX_REPLACED_SAVES; ++number) {
        SaveFile other = SaveFile::Fresh();
        other.stateVars.Set("player", 1000 + number);
        other.customVars.Set("totalTimePlayed", number == 50 ? "60" : "36000");
        WriteSaveToFilename(SaveRestore::GetReplacedSavePath(number), other);
    }
    Play(1, 60);
    StartAnew();
    EXPECT_TRUE(Kept().contains(State{1, 1}));
    EXPECT_FALSE(Kept().contains(State{1050, 0})) << "the shortest of them has made way";
}

TEST_F(LeftGames, OfAFamilyOutlastMonthsOfAnyDeeds) {
    engine::Random dice(7);
    auto draw = [&](int sides) { return int(dice.Range(0, sides)); };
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
    for (int turn = 0; turn < 100; ++turn) {
        int& player = family[size_t(draw(4))];
        SCOPED_TRACE(fmt::format("turn {}, player {}", turn, player));
        if (Live().player != player) Load(Kept().at(last[player]));
        ASSERT_EQ(Live(), last[player]);
        double minutes = draw(5) == 0 ? 120 : 3;
        std::vector<std::filesystem::path> backups = SaveRestore::AutomaticBackups();
        switch (draw(10)) {
            case 0:   // tries one backup after another, and goes back
                for (const std::filesystem::path& backup : backups) Load(backup);
                if (Live() != last[player]) Load(Kept().at(last[player]));
                break;
            case 1:   // goes on from an older game
                for (const std::filesystem::path& backup : backups)
                    if (Of(ReadSaveFileFromFilename(backup).save).player == player) Load(backup);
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
        Play(player, minutes);
        last[player] = Live();
        clock.PassUtc(engine::Duration::Seconds(draw(20) * 3600));
        std::map<State, std::filesystem::path> kept = Kept();
        for (auto& [game, state] : last) ASSERT_TRUE(state == Live() || kept.contains(state)) << "game " << game;
    }
    EXPECT_LE(SaveRestore::ReplacedSaves().size(), size_t(5 * games)) << "the list stays short";
}

}   // namespace game
