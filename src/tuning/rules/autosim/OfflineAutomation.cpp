/*
 * Plays the seconds of an absence as an automated run and tallies the generators that its rounds
 * went for. TriggerOffline sets the end time and starts the run, HandleRound adds to the tally,
 * and Summary writes it out. Cutscenes are skipped meanwhile; the old setting returns on
 * completion or, at the latest, on destruction.
 */
#include "tuning/rules/autosim/OfflineAutomation.h"

#include "core/Constants.h"
#include "economy/TimeManager.h"
#include "nanobots/rules/AssistantGroup.h"

namespace game {

OfflineAutomation::OfflineAutomation() {
    simMode = AutoMode::OFFLINE;
    OnRound.Connect(this, [this](const SimRound& played) { HandleRound(played); });
    OnComplete.Connect(this, [this] { PutCutscenesBack(); });
}

void OfflineAutomation::TriggerOffline(double seconds) {
    TimeManager& time = TimeManager::instance();
    time.TakeOfflineIncome(0);
    AssistantGroup::aiMode = AI_MODE::OFF;
    skippedCutscenes = std::exchange(*Constants::SkipCutscenes, true);
    maxTime = time.totalTime().Seconds() + seconds;
    StartAutoSim();
}

void OfflineAutomation::PutCutscenesBack() {
    // The exchange empties the optional, so the destructor changes nothing after a run that was
    // completed.
    if (skippedCutscenes) Constants::SkipCutscenes = *std::exchange(skippedCutscenes, std::nullopt);
}

void OfflineAutomation::HandleRound(const SimRound& played) {
    if (!played.Purchase || !ItemInfo::FindItem(played.Purchase->target).IsGenerator()) return;
    const int* before = purchases.Find(played.Purchase->target);
    purchases.Set(played.Purchase->target, played.Purchase->count + (before ? *before : 0));
}

std::string OfflineAutomation::Summary() const {
    std::string summary;
    for (const auto& [id, count] : purchases)
        summary += fmt::format("{} x{}\n", ItemInfo::FindItem(id).DisplayName(), count);
    return summary;
}

std::string OfflineAutomation::GetTimeString(double seconds) {
    auto whole = int64_t(seconds);
    // 90061 seconds give 1 day, 25 % 24 = 1 hour, 1501 % 60 = 1 minute and 1 second.
    return fmt::format("{}:{:02}:{:02}:{:02}", whole / 86400, whole / 3600 % 24, whole / 60 % 60, whole % 60);
}

}   // namespace game
