#include <arpa/inet.h>
#include <benchmark/benchmark.h>
#include <unistd.h>

#include "core/CrashReporter.h"
#include "core/CurrencyType.h"
#include "core/Telemetry.h"
#include "engine/scene/Routine.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/Loop.h"
#include "online/rules/home/HomeService.h"
#include "online/rules/telemetry/Analytics.h"
#include "online/rules/web/ServerMono.h"

using namespace engine;
using namespace game;

namespace {

void Event(benchmark::State& state) {
    Telemetry::TryInit();
    for (auto _ : state) Analytics::LogFirstUpgrade("item_brain", true);
}
BENCHMARK(Event)->Name("services/analytics event, default sink");

void Breadcrumb(benchmark::State& state) {
    for (auto _ : state) CrashReporter::Breadcrumb("view", "load", "EARTH");
}
BENCHMARK(Breadcrumb)->Name("services/breadcrumb, default sink");

// The port takes connections and never answers.
void RequestsInFlight(benchmark::State& state) {
    int port = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof address;
    if (bind(port, reinterpret_cast<sockaddr*>(&address), size) || listen(port, 64) ||
        getsockname(port, reinterpret_cast<sockaddr*>(&address), &size))
        return state.SkipWithError("there is no port to listen on");
    for (int i = 0; i < 20; ++i)
        ServerMono::Send({.url = fmt::format("http://127.0.0.1:{}/", ntohs(address.sin_port))}, NOBODY,
                         [](const HttpResponse&) {});
    for (auto _ : state) loop().RunFrame(0);
    state.counters["in flight"] = HttpExchange::UnderWay();
    StopAllRoutines();
    close(port);
}
BENCHMARK(RequestsInFlight)->Name("services/frame with 20 requests in flight")->Unit(benchmark::kMicrosecond);

// The player is the last, where finding the position takes longest. The game does this on the service's thread.
void AroundPlayer(benchmark::State& state) {
    std::filesystem::path file =
        std::filesystem::temp_directory_path() / fmt::format("deep-time-board-{}.db", getpid());
    HomeService home(file, ContentFolder() / "service");
    home.Transact([&] {
        home.caller = home.Serve(LoginWithCustomIdRequest{"last", true}).PlayerId;
        home.Serve(UpdatePlayerStatisticsRequest{.Statistics = {{"score", 0}}});
    });
    Database(file).RunScript(R"(
        WITH RECURSIVE numbers(n) AS (VALUES (1) UNION ALL SELECT n + 1 FROM numbers WHERE n < 100000)
            INSERT INTO players (id) SELECT printf('%016d', n) FROM numbers;
        INSERT OR IGNORE INTO scores SELECT id, 1, ~rowid, -1, -1, 0, rowid, '' FROM players)");
    GetLeaderboardResult page;
    for (auto _ : state) home.Transact([&] { page = home.Serve(GetLeaderboardAroundPlayerRequest{"score", 100, ""}); });
    state.counters["position"] = page.Leaderboard.back().Position;
    std::filesystem::remove(file);
}
BENCHMARK(AroundPlayer)->Name("services/100 places around a player among 100,000")->Unit(benchmark::kMillisecond);

}   // namespace
