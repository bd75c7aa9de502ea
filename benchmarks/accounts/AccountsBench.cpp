#include <benchmark/benchmark.h>

#include "../support/Game.h"
#include "core/Settings.h"
#include "online/rules/accounts/AccountTokens.h"
#include "online/rules/accounts/UserAccount.h"
#include "save/SaveFileIO.h"
#include "save/SaveRestore.h"
#include "ui/panels/UIBasePanel.h"

using namespace engine;

namespace game {

namespace {

// Signed in, the first call sends the refresh with which every run begins; all others look at the clock.
void TokenStep(benchmark::State& state) {
    Game game;
    if (state.range(0)) AccountTokens::Store({"id", "access", "refresh"});
    for (auto _ : state) UserAccount::RefreshIfDue();
    UserAccount::SignOut();
}
BENCHMARK(TokenStep)->Name("accounts/a step, signed in")->Arg(0)->Arg(1)->Unit(benchmark::kNanosecond);

// Five daily backups, four special ones and twenty slots, each of a game in which everything was bought.
void ListOfSaves(benchmark::State& state) {
    OverrideSetting("mode", "BETA");
    Game game;
    game.ShowEverything();
    for (int number = 1; number <= SaveRestore::MAX_MANUAL_BACKUPS; ++number) {
        SaveRestore::OverwriteManualBackup(SaveRestore::GetFullManualBackupPath(number));
        if (number <= SaveRestore::MAX_AUTO_BACKUPS)
            SaveFileIO::CopyCurrentSave(SaveRestore::GetFullBackupPath(number));
    }
    for (const char* title : {"BeforeLegacyProtocol", "BeforeResetPrimarySimulation",
                              "BeforeRealityRebootSaveConversion", "savedGamesBackup_replaced"})
        SaveFileIO::MakeSaveBackupCopy(title, true);
    auto millisecondsOf = [](const std::function<void()>& work) {
        auto start = std::chrono::steady_clock::now();
        work();
        return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
    };
    // The shortest of the longest: a busy machine only adds.
    double longestFrame = INFINITY;
    for (auto _ : state) {
        double longest = millisecondsOf(SaveRestore::OpenBackupUI);
        for (int frame = 0; frame < 70; ++frame)
            longest = std::max(longest, millisecondsOf([] { loop().RunFrame(FRAME); }));
        longestFrame = std::min(longestFrame, longest);
        UIBasePanel::CloseAllPanels();
        for (int frame = 0; frame < 30; ++frame) loop().RunFrame(FRAME);
    }
    state.counters["longest frame in ms"] = longestFrame;
    OverrideSetting("mode", "PRODUCTION");
}
BENCHMARK(ListOfSaves)->Name("accounts/a list of 29 saves")->Iterations(5)->Unit(benchmark::kMillisecond);

}   // namespace

}   // namespace game
