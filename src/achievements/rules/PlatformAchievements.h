#pragma once

#include "engine/base/Lasting.h"
#include "engine/base/OrderedMap.h"
#include "items/ItemTypes.h"

namespace engine {
class DataFile;
}

namespace game {

class ItemInfo;

// A platform's own list of the player's achievements. Answers come on the main thread, at once or later.
class AchievementService : public engine::Mortal {
public:
    using Done = std::function<void(bool succeeded)>;
    virtual bool IsAuthenticated() const = 0;
    virtual void Authenticate(Done done) = 0;
    virtual void ReportUnlocked(const std::string& platformId, Done done) = 0;
};

// The platform's names for the game's achievements, and achievements that only the platform has. They are read from
// content/tables/platform_achievements.txt.
struct PlatformAchievementTable {
    struct Requirement {
        enum class Of { Owned, DVar4 };
        std::string item;
        Of of = Of::Owned;
        double amount = 0;
    };
    struct Threshold {
        std::string platformId;
        SimulationOrigin origin = SimulationOrigin::MainSimulation;
        bool needsAll = true;
        std::vector<Requirement> requirements{};
    };

    engine::OrderedMap<std::string, std::string> ids;   // the platform's names, by key
    std::vector<Threshold> thresholds;

    static PlatformAchievementTable Read(const engine::DataFile& file);
};

// Mirrors chosen achievements to the platform. What can't be reported waits, in memory, for the next flush or sign-in.
// The Linux desktop has no such service: then nothing is queued and nothing logged.
class PlatformAchievements {
public:
    static constexpr const char* FIRST_REBOOT = "ach_first_reboot";   // the game has no item for this achievement
    static constexpr double FlushRetryInterval = 20;                  // seconds of real time

    inline static engine::Lasting<engine::Ref<AchievementService>> service;

    // Takes the given table or reads its own, and starts to sign in. A table that names achievements is kept for good.
    static void Init(const PlatformAchievementTable* table = nullptr);
    static void Unlock(std::string_view key);
    static void FlushPendingThrottled();
    // After every sign-in: reports what waits, and everything that is owned once more.
    static void OnAuthenticated();

    static const std::set<std::string, std::less<>>& Pending();
};

// Watches the achievements that only the platform has, in one simulation. Each is reported once in a session.
class AchievementManager {
public:
    static constexpr double updateTime = 5;

    void Start();
    void Step(double seconds);

private:
    struct Watched {
        PlatformAchievementTable::Threshold threshold;   // only thresholds with requirements whose items exist
        bool complete = false;
    };
    std::vector<Watched> watched;
    double internalTimer = 0;
};

}   // namespace game
