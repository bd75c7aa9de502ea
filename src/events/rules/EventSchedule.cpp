#include "events/rules/EventSchedule.h"

#include "core/Constants.h"
#include "core/TimeStamp.h"
#include "engine/base/EnumNames.h"
#include "engine/scene/SceneObject.h"
#include "events/rules/ImportedTree.h"
#include "online/rules/backend/BackendGateway.h"
#include "online/rules/live/GlobalVars.h"
#include "save/SavedValue.h"
#include "text/DurationTexts.h"
#include "text/LocalizedTime.h"

namespace game {

using namespace engine;
using enum LteServer::EventServerState;

namespace {

constexpr Duration TIME_POLL = 1800_s, TIME_RETRY = 10_s;
constexpr Duration CLOCK_SLACK = 300_s;   // a clock that goes back by less was only corrected
constexpr TimePoint NEVER = TimePoint::Date(9999, 1, 1);

struct Schedule {
    LteServer::EventServerState state = SERVER_LOADING;
    std::vector<LteServerData> active, upcoming;
    std::optional<LteServerData> current;
    std::string defaultName = "???";
    TimePoint sortedAt, nextChange = NEVER;   // the current event stays the same from sortedAt to nextChange
    double secondsLeft = 0;
    bool hasTime = false;

    std::optional<LteServerData> forced;   // the event that the next load takes
    std::string lastForcedId;
    bool forcesReset = false;
};
Lasting<Schedule> schedule;
SavedValue<std::string> savedEventName("lteEventId");

void Force(std::string name, std::string id) {
    TimePoint start = clocks().Server() - 300_s;
    schedule->lastForcedId = id;
    schedule->forced = {std::move(name), Constants::VERSION,    std::move(id), start - 900_s,
                        start,           start + 86'400_s * 365};
}

void ReadEntries(TimePoint now) {
    for (int place = 0; place < LteServer::eventAmount; ++place) {
        std::string key = LteServer::ScheduleKey(LteServer::LTE_ACTIVE_EVENT_KEY(), place);
        std::string text = Server::GlobalVars::Get(key);
        if (text.empty()) continue;
        std::optional<LteServerData> entry = LteServer::ParamsToLteServerData(text);
        if (!entry) LogWarning("[Events] The entry \"{}\" of the schedule can't be read, and is left out", key);
        if (!entry || now >= entry->endDateTime) continue;
        for (TimePoint time : {entry->promoDateTime, entry->startDateTime, entry->endDateTime}) {
            if (time > now) schedule->nextChange = std::min(schedule->nextChange, time);
        }
        if (now >= entry->startDateTime) schedule->active.push_back(*entry);
        else if (now >= entry->promoDateTime) schedule->upcoming.push_back(*entry);
    }
}

// The running event that began last, else the announced one that begins first.
const LteServerData* Choose() {
    if (!schedule->active.empty())
        return &*std::ranges::max_element(schedule->active, {}, &LteServerData::startDateTime);
    if (!schedule->upcoming.empty())
        return &*std::ranges::min_element(schedule->upcoming, {}, &LteServerData::startDateTime);
    return nullptr;
}

void UpdatePhase() {
    if (!LteServer::ServerConnectedAndHasTime() || schedule->state == SERVER_FAIL || !schedule->current) return;
    const LteServerData& event = *schedule->current;
    TimePoint now = clocks().Server();
    if (now >= event.startDateTime) schedule->state = now < event.endDateTime ? ACTIVE : NONE;
    else schedule->state = now >= event.promoDateTime ? PROMO : NONE;
    TimePoint phaseEnd = schedule->state == PROMO ? event.startDateTime : event.endDateTime;
    schedule->secondsLeft = schedule->state == NONE ? 0 : (phaseEnd - now).Seconds();
}

void SortEvents() {
    schedule->active.clear();
    schedule->upcoming.clear();
    schedule->sortedAt = clocks().Server();
    schedule->nextChange = NEVER;
    schedule->secondsLeft = 0;
    if (schedule->forced) schedule->active = {*schedule->forced};
    else ReadEntries(schedule->sortedAt);

    const LteServerData* chosen = Choose();
    schedule->state = chosen ? NONE : SERVER_FAIL;
    if (chosen) schedule->current = *chosen;
    if (chosen && !schedule->forced) schedule->defaultName = chosen->name;
    UpdatePhase();
    LteServer::OnEventStatusChanged.Raise();
}

void LoadEventParams(bool tellsReady) {
    SortEvents();
    if (schedule->state == SERVER_FAIL) return;
    if (schedule->forced) LogInfo("Forced Event: {}", schedule->forced->name);
    LteServer::ClearForcedEvent();
    if (tellsReady) LteServer::LteServerReadyCallBack.Raise();
    LteServer::OnLoaded.Raise();
}

// Asks the server for its time now and then, and keeps the schedule up to date.
class ScheduleClock : public Component {
public:
    void OnStart() override {
        Server::GlobalVars::onGotGlobalVars.Connect(this, [] { LoadEventParams(true); });
        if (!Server::GlobalVars::Get(LteServer::LTE_ACTIVE_EVENT_KEY()).empty()) LoadEventParams(true);
    }

    // Not in fixed steps: a panel stops these, and the event ends all the same.
    void OnFrame() override {
        if (!BackendGateway::IsClientLoggedIn()) {
            schedule->hasTime = false;
            nextRequest = 0;
            return;
        }
        NoticeClockSetBack();
        if (clocks().Time() >= nextRequest) RequestTime();
        LteServer::UpdateEventStatus();
    }

private:
    void NoticeClockSetBack() {
        TimePoint before = std::exchange(lastSeen, clocks().Utc());
        if (before <= lastSeen + CLOCK_SLACK) return;
        LogWarning(
            "Time inconsistency detected: LastServerTimeUpdate ({}) is after CurrentTime ({}). Resetting to "
            "CurrentTime.",
            WriteIsoTime(before), WriteIsoTime(lastSeen));
        nextRequest = 0;
    }

    void RequestTime() {
        nextRequest = clocks().Time() + TIME_POLL.Seconds();
        auto keep = [](const GetTimeResult& result) {
            clocks().SetServerTime(result.Time);
            schedule->hasTime = true;
        };
        auto retry = [this](const BackendError& error) {
            LogWarning("~~~~ time request failed {}", error.GenerateErrorReport());
            if (!schedule->hasTime) nextRequest = clocks().Time() + TIME_RETRY.Seconds();
        };
        BackendGateway::GetTime({}, {this, keep, retry}, true);
    }

    double nextRequest = 0;   // in game time
    TimePoint lastSeen;       // by the machine's clock
};

}   // namespace

void LteServer::Start(SceneObject& home) { home.Add<ScheduleClock>(); }

// --- The current event

LteServer::EventServerState LteServer::state() { return schedule->state; }
const LteServerData* LteServer::lte() { return schedule->current ? &*schedule->current : nullptr; }
const LTEData* LteServer::loadedData() { return lte() ? FindData(lte()->id) : nullptr; }
const std::vector<LteServerData>& LteServer::activeEventDatas() { return schedule->active; }
const std::vector<LteServerData>& LteServer::upcomingEventDatas() { return schedule->upcoming; }
const std::string& LteServer::GetDefaultEventCaption() { return schedule->defaultName; }

// --- Time

bool LteServer::ServerConnectedAndHasTime() { return schedule->hasTime; }
TimePoint LteServer::nowDateTime() { return clocks().Server(); }

void LteServer::UpdateEventStatus() {
    if (!ServerConnectedAndHasTime() || schedule->state == SERVER_LOADING) return;
    TimePoint now = nowDateTime();
    bool wentBack = now < schedule->sortedAt - CLOCK_SLACK;
    if (now < schedule->nextChange && !wentBack) return UpdatePhase();
    SortEvents();
    if (schedule->upcoming.empty() || wentBack) Server::GlobalVars::GetGlobalVars();
}

std::string LteServer::getTimeLeftString() {
    UpdateEventStatus();
    return LocalizedTime::FormatCountdownInline(schedule->secondsLeft);
}

std::string LteServer::getTimeLeftLabel() {
    UpdateEventStatus();
    return LocalizedTime::FormatCountdown(schedule->secondsLeft);
}

std::string LteServer::getTimeLeftStringLong(std::string_view inTerm) {
    return Utility::FormatTimeWordsIn(inTerm, schedule->secondsLeft);
}
int LteServer::GetTimeLeftInSeconds() {
    return int(std::min<double>(schedule->secondsLeft, std::numeric_limits<int>::max()));
}
float LteServer::GetTimeLeftInHours() { return float(schedule->secondsLeft / 3600); }

// --- The player's progress

const std::string& LteServer::SAVED_EVENT_ID() { return savedEventName; }
bool LteServer::DoesPlayerNeedReset() { return schedule->forcesReset || (lte() && lte()->name != *savedEventName); }

void LteServer::ClearNeedResetFlag() {
    schedule->forcesReset = false;
    if (lte()) savedEventName = lte()->name;
}

void LteServer::ForgetSavedEvent() { savedEventName = ""; }

bool LteServer::NeedsUpdate() {
    using Constants::ParseVersionNumber;
    return lte() && ParseVersionNumber(Constants::VERSION) < ParseVersionNumber(lte()->req);
}

// --- For tools

void LteServer::ForceEvent(EventId event) {
    std::string id(NameOf(event));
    schedule->forcesReset = id != schedule->lastForcedId;
    Force(fmt::format("{}{}", id, ForcedEventNumber), id);
}

void LteServer::ForceEvent(std::string eventKey) {
    if (Trim(eventKey).empty()) throw std::invalid_argument("An event key is required.");
    Force(eventKey, ResolveEventIdFromName(eventKey));
}

void LteServer::ForceSavedEvent() { Force(savedEventName, ResolveEventIdFromName(*savedEventName)); }
void LteServer::ForceReloadEventParams() { LoadEventParams(false); }

void LteServer::ClearForcedEvent() {
    if (!openedfromDebug && !importedTree.isTried()) schedule->forced.reset();
}

}   // namespace game
