/*
 * Reads the schedule's entries, which are texts of the form "name=...?start=...?end=...", and
 * links them to the events that the game knows. An entry's name may carry a run number, so
 * ParamsToLteServerData resolves it to an event's id, which FindData can then look up. The lookups
 * go through masterLteData, so that list has to be filled first.
 */
#include "core/Constants.h"
#include "core/TimeStamp.h"
#include "engine/base/Clocks.h"
#include "engine/base/Text.h"
#include "events/rules/EventSchedule.h"

namespace game {

using namespace engine;

namespace {

bool IsDigit(char sign) { return sign >= '0' && sign <= '9'; }

}   // namespace

const LTEData* LteServer::FindData(std::string_view id) {
    auto found = std::ranges::find(*masterLteData, id, &LTEData::LTE_Name);
    return found == masterLteData->end() ? nullptr : &*found;
}

std::vector<std::string> LteServer::EventTurn() {
    std::vector<std::pair<int, std::string>> inTurn;
    for (const LTEData& event : *masterLteData) {
        // Only events with a turn above 0 take part. Sorting the pairs puts equal turns in the
        // order of their names.
        if (event.turn > 0) inTurn.emplace_back(event.turn, event.LTE_Name);
    }
    std::ranges::sort(inTurn);
    std::vector<std::string> ids;
    for (const auto& [turn, id] : inTurn) ids.push_back(id);
    return ids;
}

std::string LteServer::LTE_ACTIVE_EVENT_KEY() {
    // The override and beta are asked first, so they win over production.
    if (Constants::PROMO_OVERRIDE || Constants::mode() == APPLICATION_MODE::BETA) return BETA_LTE_EVENT_KEY;
    return Constants::IsProduction() ? PROD_LTE_EVENT_KEY : DEBUG_LTE_EVENT_KEY;
}

std::string LteServer::ScheduleKey(std::string_view firstKey, int place) {
    // The first place has the bare key and the second gets "_2": the suffix is the place counted
    // from 1.
    return place == 0 ? std::string(firstKey) : fmt::format("{}_{}", firstKey, place + 1);
}

std::optional<LteServerData> LteServer::ParamsToLteServerData(std::string_view eventParams) {
    LteServerData entry;
    const std::map<std::string_view, TimePoint*> times = {
        {"promo", &entry.promoDateTime}, {"start", &entry.startDateTime}, {"end", &entry.endDateTime}};
    for (const std::string& pair : Split(eventParams, '?')) {
        if (pair.empty()) continue;
        std::vector<std::string> parts = Split(pair, '=');
        std::erase(parts, "");
        // A key without a value, such as "name=", spoils the whole entry, and so does a time that
        // cannot be read. Unknown keys are passed over, and missing ones leave the defaults.
        if (parts.size() < 2) return {};
        if (parts[0] == "name") entry.name = parts[1];
        if (parts[0] == "req") entry.req = parts[1];
        if (!times.contains(parts[0])) continue;
        std::optional<TimePoint> time = ReadIsoTime(Trim(parts[1]));
        if (!time) return {};
        *times.at(parts[0]) = *time;
    }
    // Resolved after the loop, because the name may stand anywhere in the text. "webb3" gives
    // "webb".
    entry.id = ResolveEventIdFromName(entry.name);
    return entry;
}

std::string LteServer::ResolveEventIdFromName(std::string_view eventName) {
    std::vector<std::string> ids;
    for (const LTEData& event : *masterLteData) ids.push_back(event.LTE_Name);
    return ResolveEventIdFromName(eventName, ids);
}

std::string LteServer::ResolveEventIdFromName(std::string_view eventName, std::span<const std::string> knownKeys) {
    return MatchKnownEventId(eventName, knownKeys).value_or(StripNumberFromEventName(std::string(eventName)));
}

std::optional<std::string> LteServer::MatchKnownEventId(std::string_view eventName,
                                                        std::span<const std::string> knownKeys) {
    std::string name = ToLower(eventName), longest;
    for (const std::string& id : knownKeys) {
        // The rest after the id must be digits or nothing, and the longest id wins. With "moon"
        // and "moon2" known, "Moon21" is "moon2" with the number 1, in whichever order the ids
        // come. Case does not matter, but the id is returned as the list spells it.
        if (id.size() > longest.size() && name.starts_with(ToLower(id)) &&
            std::ranges::all_of(name.substr(id.size()), IsDigit))
            longest = id;
    }
    return longest.empty() ? std::nullopt : std::optional(longest);
}

std::string LteServer::StripNumberFromEventName(std::string eventName) {
    std::erase_if(eventName, [](char sign) {
        // Apostrophes stay along with the letters, so "Webb's 12" becomes "Webb's".
        return !(sign >= 'a' && sign <= 'z') && !(sign >= 'A' && sign <= 'Z') && sign != '\'';
    });
    return eventName;
}

std::string LteServer::StripIdFromEventName(std::string eventName) {
    // The counterpart of the function above: it keeps the digits, as text, which is empty for a
    // name without a number.
    std::erase_if(eventName, std::not_fn(IsDigit));
    return eventName;
}

std::vector<std::string> LteServer::GetLocalEvents() {
    constexpr Duration DAY = 86'400_s;
    constexpr TimePoint START = TimePoint::Date(2022, 10, 10) + DAY * 0.5;
    // The number goes up every 14 days: 30 days after START it is 2, which gives "webb2". A clock
    // set before START gives 0.
    int run = std::max(0, int((clocks().Local() - START) / (DAY * 14)));
    return {fmt::format("name=webb{}?promo={}?start={}?end={}?req=13.00", run, WriteIsoTime(START - DAY * 20),
                        WriteIsoTime(START), WriteIsoTime(START + DAY * 5))};
}

}   // namespace game
