/*
 * Reports the player's milestones to the platform's services as events with a name, one property
 * and a value. The public methods build an event and choose its urgency; Record then sends it and
 * asks for an upload, or queues it while nobody is signed in. OnAuthenticated has to be called
 * after a sign-in, since nothing else empties the queue. A failed record or upload is logged and
 * reported, but not tried again.
 */
#include "online/rules/platform/GameStats.h"

#include <deque>

#include "core/CrashReporter.h"
#include "engine/base/Clocks.h"
#include "engine/base/Log.h"
#include "items/ItemInfo.h"
#include "items/ItemLiterals.h"
#include "online/rules/platform/GameServices.h"

namespace game {

using namespace engine;

namespace {

using PlayerEvent = GameServices::PlayerEvent;

constexpr const char *EventZorivezivUnlocked = "zoriveziv_unlocked", *EventSimulationRebooted = "simulation_rebooted",
                     *EventMesozoicRankUp = "mesozoic_rank_up", *EventBeyondRankUp = "beyond_rank_up",
                     *EventExplorationBadgeEarned = "exploration_badge_earned", *EventProgressUpdate = "progressUpdate";

constexpr double UploadIntervalSeconds = 60;
constexpr size_t MaxQueuedEvents = 100;

enum class Urgency { Throttled, Forced };

Lasting<std::deque<PlayerEvent>> queued;
Lasting<std::optional<double>> lastUpload;   // real time

bool IsSignedIn() { return GameServices::Current() && GameServices::Current()->IsAuthenticated(); }

void Send(const PlayerEvent& event) {
    try {
        GameServices::Current()->RecordEvent(event);
    } catch (const std::exception& fault) {
        LogWarning("GameStats: could not record {}: {}", event.name, fault.what());
        CrashReporter::NonFatal("gamestats_record", fault);
    }
}

void Upload(Urgency urgency) {
    double now = clocks().RealTime();
    // An empty lastUpload means that none was requested yet, so the first is never too soon. After
    // one at 100 s, a throttled request at 159 s is dropped and one at 160 s goes through. A
    // failed request counts too, as its time is noted before the call.
    bool isTooSoon = *lastUpload && now - **lastUpload < UploadIntervalSeconds;
    if (!IsSignedIn() || (isTooSoon && urgency != Urgency::Forced)) return;
    *lastUpload = now;
    CrashReporter::Breadcrumb("platform", "gamestats_upload");
    try {
        GameServices::Current()->RequestEventsUpload();
    } catch (const std::exception& fault) {
        LogWarning("GameStats: upload failed: {}", fault.what());
        CrashReporter::NonFatal("gamestats_upload", fault);
    }
}

void Record(PlayerEvent event, Urgency urgency) {
    if (!GameServices::Current()) return;
    if (IsSignedIn()) {
        Send(event);
        return Upload(urgency);
    }
    // The oldest event makes room: with 100 waiting, the next one pushes out the first.
    if (queued->size() == MaxQueuedEvents) queued->pop_front();
    queued->push_back(std::move(event));
}

}   // namespace

void GameStats::ZorivezivUnlocked(bool firstEver) {
    if (firstEver) Record({EventZorivezivUnlocked, "first_ever", true}, Urgency::Throttled);
}

void GameStats::SimulationRebooted(int64_t rebootNumber) {
    Record({EventSimulationRebooted, "reboot_number", rebootNumber}, Urgency::Forced);
}

void GameStats::MesozoicRankUp(int64_t rank) { Record({EventMesozoicRankUp, "rank", rank}, Urgency::Forced); }
void GameStats::BeyondRankUp(int64_t rank) { Record({EventBeyondRankUp, "rank", rank}, Urgency::Forced); }

void GameStats::ExplorationBadgeEarned(const std::string& badgeId) {
    Record({EventExplorationBadgeEarned, "badge", badgeId}, Urgency::Throttled);
}

void GameStats::ProgressUpdate() {
    const ItemInfo* level = ItemInfo::FindItemOrNull("stat_total_player_level"_id);
    if (level && level->owned() > 0)
        Record({EventProgressUpdate, "currentProgress", int64_t(level->owned())}, Urgency::Forced);
}

void GameStats::OnAuthenticated() {
    CrashReporter::Breadcrumb("platform", "gamestats_flush",
                              fmt::format("signedIn={} queued={}", IsSignedIn() ? "True" : "False", queued->size()));
    if (!IsSignedIn()) return;
    for (const PlayerEvent& event : std::exchange(*queued, {})) Send(event);
    // Send alone asks for no upload. The forced one for the events just sent comes with this
    // report, provided the player's level is above zero.
    ProgressUpdate();
}

void GameStats::OnFocusChanged(bool hasFocus) {
    if (!hasFocus) Upload(Urgency::Forced);
}

}   // namespace game
