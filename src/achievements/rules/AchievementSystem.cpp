/*
 * Registers the achievements of a scene and polls them. The setup empties the registry and fills
 * it from the table; Step gathers time and calls Status, which updates each registered
 * achievement, then flushes what waits for the platform, and raises OnStatusUpdated last.
 * Unloading the scene empties the registry again.
 */
#include "achievements/rules/AchievementSystem.h"

#include "achievements/rules/PlatformAchievements.h"
#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "items/Achievement.h"
#include "items/AchievementTable.h"
#include "items/ItemLiterals.h"

using namespace engine;

namespace game {

namespace {

Lasting<float> sincePoll = 0;

// Takes back the last tier of the Martian factory from saves that never had so many factories.
void WithdrawUnfoundedFactories() {
    const AchievementRow* row = AchievementTable().Find("ac_factory_5"_id);
    ItemInfo* achievement = "ac_factory_5"_item.OrNull();
    if (!row || !achievement) return;
    const std::string& factory = row->items.front();
    // For an amount of 10 the count must be above 9, so 9.5 still passes. The achievement is
    // withdrawn only if neither the statistic nor the item itself gets that far.
    auto reaches = [&](const ItemInfo* count) { return count && count->owned() > row->amount - 1; };
    if (!reaches(Calculator::GetFactoryStat(factory)) && !reaches(ItemInfo::FindItemOrNull(factory)))
        achievement->SetOwned(0);
}

}   // namespace

void AchievementSystem::setup() {
    Achievement::Clean();
    sincePoll = 0;
    PlatformAchievements::Init();
    for (const auto& [key, row] : AchievementTable()) {
        // A row whose list is Invalid belongs to every simulation.
        if (row.list == SimulationOrigin::Invalid || row.list == GameScene::Simulation()) Achievement::Register(row);
    }
    WithdrawUnfoundedFactories();
}

void AchievementSystem::CleanupForUnloadScene() { Achievement::Clean(); }

void AchievementSystem::Step(double seconds) {
    *sincePoll += float(seconds);
    if (sincePoll <= 1) return;
    // The excess is dropped: a step of 2.5 seconds gives one poll, not two.
    sincePoll = 0;
    Status();
}

void AchievementSystem::Status() {
    // The loop goes by index, because a listener may clean the registry.
    const Achievement::Registry& all = Achievement::achievements();
    for (size_t i = 0; i < all.Size(); ++i) all.At(i).second->status();
    PlatformAchievements::FlushPendingThrottled();
    OnStatusUpdated.Raise();
}

// The bounds overlap: 150 seconds earn both achievements, 300 only the second.
void AchievementSystem::CheckSpeedAchievment(double seconds) {
    if (seconds < 180) Achievement::Mark("ach_speedrun_1"_id);
    if (seconds < 360) Achievement::Mark("ach_speedrun_2"_id);
}

void AchievementSystem::SyncPlatformAchievementsFromSave() {
    PlatformAchievements::Init();
    for (const char* key : {"achievement_first_life"_id, "achievement_leave_ocean_floor"_id,
                            "achievement_on_dry_land"_id, "achievement_first_human"_id, "achievement_first_tech"_id,
                            "achievement_singularity"_id, "achievement_terraform"_id}) {
        if (Achievement::findAchievement(key).isAchievementUnlocked()) PlatformAchievements::Unlock(key);
    }
    if (Calculator::HasPrestigedMainSim()) PlatformAchievements::Unlock(PlatformAchievements::FIRST_REBOOT);
}

}   // namespace game
