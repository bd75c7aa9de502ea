/*
 * Reports achievements to the platform's service and keeps those that couldn't be reported for
 * another try. A key is looked up in the table of platform names, then goes to the service if the
 * player is signed in, or into the pending set if not; FlushPendingThrottled and OnAuthenticated
 * work through that set. AchievementManager takes its thresholds from the same table, but reports
 * their platform ids directly, without the pending set.
 */
#include "achievements/rules/PlatformAchievements.h"

#include "core/CrashReporter.h"
#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "engine/base/EnumNames.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"
#include "items/ItemInfo.h"
#include "online/rules/platform/GameStats.h"

using namespace engine;

namespace game {

namespace {

using Requirement = PlatformAchievementTable::Requirement;
using Threshold = PlatformAchievementTable::Threshold;

struct Reports {
    PlatformAchievementTable table;
    bool isInitialized = false;
    std::set<std::string, std::less<>> pending;   // keys that are still to be reported
    // Empty until the first flush, which therefore never has to wait.
    std::optional<double> lastFlush;
    // Counts attempts, whatever their outcome.
    int count = 0;
};
Lasting<Reports> reports;

AchievementService* Service() { return PlatformAchievements::service->Get(); }
bool IsSignedIn() { return Service() && Service()->IsAuthenticated(); }

// Needs a signed-in service, which the callers check. The key leaves the pending set only when the
// platform confirms it, and a failure puts it there, even if it had never waited before.
void Report(const std::string& key, const std::string& platformId) {
    ++reports->count;
    Service()->ReportUnlocked(platformId, [key](bool succeeded) {
        if (succeeded) reports->pending.erase(key);
        else reports->pending.insert(key);
    });
}

void FlushPending() {
    if (!IsSignedIn()) return;
    // Goes over a copy, because the service may answer at once, and the answer in Report changes
    // the pending set.
    for (const std::string& key : std::vector(reports->pending.begin(), reports->pending.end())) {
        if (const std::string* id = reports->table.ids.Find(key)) Report(key, *id);
    }
}

bool IsOwned(const std::string& key) {
    if (key == PlatformAchievements::FIRST_REBOOT && Calculator::HasPrestigedMainSim()) return true;
    const ItemInfo* item = ItemInfo::FindItemOrNull(key);
    return item && item->OwnsAnyAmountOf();
}

// The words of the line are the platform's id, the simulation and an optional "any"; without it
// all requirements must hold. Each child line gives an item, what is measured and the amount. An
// unknown simulation is reported and leaves the default, the main simulation.
Threshold ReadThreshold(const DataNode& line) {
    Threshold threshold{.platformId = line.Word(1), .needsAll = line.Word(3) != "any"};
    if (auto origin = MemberNamed<SimulationOrigin>(line.Word(2))) threshold.origin = *origin;
    else line.Report("there is no such simulation");
    for (const DataNode& asked : line.Children()) {
        auto of = MemberNamed<Requirement::Of>(asked.Word(1));
        if (of) threshold.requirements.push_back({asked.Key(), *of, asked.Number(2)});
        else asked.Report("a threshold is of what is owned, or of dVar4");
    }
    return threshold;
}

bool IsMet(const Threshold& threshold) {
    auto holds = [](const Requirement& asked) {
        const ItemInfo& item = ItemInfo::FindItem(asked.item);
        return (asked.of == Requirement::Of::Owned ? item.owned() : item.dVar4) >= asked.amount;
    };
    // all_of is true for an empty list, so without this line a threshold that has lost all its
    // requirements would unlock at once.
    if (threshold.requirements.empty()) return false;
    return threshold.needsAll ? std::ranges::all_of(threshold.requirements, holds)
                              : std::ranges::any_of(threshold.requirements, holds);
}

void UnlockOnPlatform(const std::string& id) {
    if (id.empty()) return LogWarning("Achievements: platform ID missing; cannot unlock.");
    if (!IsSignedIn()) return LogWarning("Achievements: Not authenticated with the platform; cannot unlock yet.");
    Service()->ReportUnlocked(id, [id](bool succeeded) {
        if (!succeeded) LogWarning("Achievements: Failed to unlock platform achievement '{}'.", id);
    });
}

}   // namespace

PlatformAchievementTable PlatformAchievementTable::Read(const DataFile& file) {
    PlatformAchievementTable table;
    for (const DataNode& line : file) {
        if (line.Key() == "threshold") table.thresholds.push_back(ReadThreshold(line));
        else if (line.Key() != "id") line.Report("a line is an id or a threshold");
        else if (!Trim(line.Word(1)).empty() && !Trim(line.Word(2)).empty()) table.ids.Set(line.Word(1), line.Word(2));
    }
    return table;
}

void PlatformAchievements::Init(const PlatformAchievementTable* table) {
    // Once a table is loaded, further calls do nothing, so Unlock and Start can call this freely.
    // A table passed in still replaces one without ids. Without a service nothing is marked as
    // done, and a later call can still succeed.
    if (!Service() || (reports->isInitialized && (!table || !reports->table.ids.IsEmpty()))) return;
    reports->isInitialized = true;
    reports->table =
        table ? *table
              : PlatformAchievementTable::Read(DataFile::Load(ContentFolder() / "tables/platform_achievements.txt"));
    if (!IsSignedIn()) Service()->Authenticate([](bool) {});
}

void PlatformAchievements::Unlock(std::string_view key) {
    if (!Service() || Trim(key).empty()) return;
    Init();
    const std::string* id = reports->table.ids.Find(key);
    if (!id) LogWarning("PlatformAchievements: Missing mapping for key: {}", key);
    else if (IsSignedIn()) Report(std::string(key), *id);
    else reports->pending.emplace(key);
}

void PlatformAchievements::FlushPendingThrottled() {
    double now = clocks().RealTime();
    // After a flush at 100 seconds the next comes at 120 at the earliest. The time is noted even
    // if FlushPending then finds nobody signed in.
    if (reports->pending.empty() || (reports->lastFlush && now - *reports->lastFlush < FlushRetryInterval)) return;
    reports->lastFlush = now;
    FlushPending();
}

void PlatformAchievements::OnAuthenticated() {
    size_t pending = reports->pending.size();
    // The count runs on through the session, so the breadcrumb needs the difference to tell what
    // this call reported.
    int before = reports->count;
    FlushPending();
    for (const auto& [key, id] : reports->table.ids) {
        if (IsSignedIn() && IsOwned(key)) Report(key, id);
    }
    CrashReporter::Breadcrumb("platform", "achievements_resync",
                              fmt::format("pending={} reported={}", pending, reports->count - before));
    GameStats::OnAuthenticated();
}

const std::set<std::string, std::less<>>& PlatformAchievements::Pending() { return reports->pending; }

// Begins with an empty list and timer, so nothing watched in the previous simulation carries over,
// even if there is no service.
void AchievementManager::Start() {
    *this = {};
    if (!Service()) return;
    PlatformAchievements::Init();
    if (!IsSignedIn()) {
        Service()->Authenticate([](bool succeeded) {
            if (succeeded) LogInfo("Achievements: platform authenticated.");
            else LogInfo("Achievements: platform auth failed (achievements will not unlock).");
        });
    }
    // Taken by copy, because requirements on items that don't exist are erased here and the shared
    // table must keep them. The remaining ones decide alone; if none remain, IsMet never holds.
    for (Threshold threshold : reports->table.thresholds) {
        if (threshold.origin != GameScene::Simulation()) continue;
        std::erase_if(threshold.requirements, [](const Requirement& asked) {
            if (ItemInfo::FindItemOrNull(asked.item)) return false;
            LogError("Achievements: Could not find ItemInfo for key '{}'.", asked.item);
            return true;
        });
        watched.push_back({std::move(threshold)});
    }
}

void AchievementManager::Step(double seconds) {
    internalTimer += seconds;
    if (internalTimer < updateTime) return;
    internalTimer = 0;
    for (Watched& entry : watched) {
        if (entry.complete || !IsMet(entry.threshold)) continue;
        // Set before the report and whatever its outcome, so the same threshold isn't reported
        // again until Start rebuilds the list.
        entry.complete = true;
        UnlockOnPlatform(entry.threshold.platformId);
    }
}

}   // namespace game
