#pragma once

#include "engine/base/Event.h"
#include "engine/base/Lasting.h"
#include "engine/base/Time.h"
#include "items/EventData.h"

namespace engine {
class SceneObject;
}

namespace game {

// One entry of the schedule. Its times are UTC.
struct LteServerData {
    std::string name;   // the event's id and the number of its run: "tea3"
    std::string req;    // the oldest version of the game that may join
    std::string id;
    engine::TimePoint promoDateTime, startDateTime, endDateTime;
};

// The schedule of timed events, which comes from the global variables and not, as the name suggests, from a server. It
// knows which event runs or comes next, and how long that lasts by the server's clock.
class LteServer {
public:
    enum class EventServerState { NONE, SERVER_LOADING, PROMO, ACTIVE, SERVER_FAIL };
    // Events that links and tools know by name, each by its id. A new event needs no line here: the folders of
    // content/events decide which ones there are.
    enum class EventId {
        webb,
        fungi,
        philo,
        money,
        extinct,
        pollen,
        ocean,
        tea,
        music,
        import,
        human,
        art,
        ai,
        cat,
        plague,
        rock,
        cryptid,
        math,
        cheese,
        fetus,
        atmos,
        test,
        Other,
    };

    static constexpr const char* PROD_LTE_EVENT_KEY = "lte_production";
    static constexpr const char* BETA_LTE_EVENT_KEY = "lte_beta";
    static constexpr const char* DEBUG_LTE_EVENT_KEY = "lte_debug";
    static constexpr int eventAmount = 4;
    static constexpr int ForcedEventNumber = 2147483615;

    // Lets this object, which outlives scenes, follow the variables and the clock.
    static void Start(engine::SceneObject& home);

    // --- The events that the game has

    inline static engine::Lasting<std::vector<LTEData>> masterLteData;
    static const LTEData* FindData(std::string_view id);
    static std::vector<std::string> EventTurn();   // the ids of the events that take turns, in their order

    // --- The current event: the one that runs, else the next

    static EventServerState state();
    static const LteServerData* lte();    // null until the schedule has had an event
    static const LTEData* loadedData();   // also null when the game doesn't have the event
    static const std::vector<LteServerData>& activeEventDatas();
    static const std::vector<LteServerData>& upcomingEventDatas();

    inline static engine::Event<> OnEventStatusChanged;     // the current event was chosen anew
    inline static engine::Event<> LteServerReadyCallBack;   // the variables have come, with an event
    inline static engine::Event<> OnLoaded;   // comes after LteServerReadyCallBack, and after a forced reload

    // --- Time that is left until an announced event starts, or a running one ends; 0 outside of both

    static bool ServerConnectedAndHasTime();
    static engine::TimePoint nowDateTime();
    static void UpdateEventStatus();
    static std::string getTimeLeftString();
    static std::string getTimeLeftLabel();
    static std::string getTimeLeftStringLong(std::string_view inTerm = "");   // like Utility::FormatTimeWordsIn
    static int GetTimeLeftInSeconds();
    static float GetTimeLeftInHours();

    // --- The player's progress belongs to one run

    static const std::string& SAVED_EVENT_ID();   // the name of the run that the saved progress belongs to
    static bool DoesPlayerNeedReset();
    static void ClearNeedResetFlag();
    static void ForgetSavedEvent();
    static bool NeedsUpdate();   // the current event asks for a newer game

    // --- For tools: the next load takes this event, whatever the schedule says

    static void ForceEvent(EventId event);
    static void ForceEvent(std::string eventKey);   // throws when the key is blank
    static void ClearForcedEvent();
    static void ForceReloadEventParams();
    inline static engine::Lasting<bool> openedfromDebug = false;   // all later loads take the forced event, too

    // --- Entries and names (ScheduleEntries.cpp)

    static std::string LTE_ACTIVE_EVENT_KEY();                              // the key depends on the game's mode
    static std::string ScheduleKey(std::string_view firstKey, int place);   // places count from 0
    // "name=tea3?promo=2026-01-01 12:00?start=...?end=...?req=0.1"; none when a part of it can't be read.
    static std::optional<LteServerData> ParamsToLteServerData(std::string_view eventParams);
    static std::string ResolveEventIdFromName(std::string_view eventName);
    static std::string ResolveEventIdFromName(std::string_view eventName, std::span<const std::string> knownKeys);
    // The longest known id that only digits follow in the name.
    static std::optional<std::string> MatchKnownEventId(std::string_view eventName,
                                                        std::span<const std::string> knownKeys);
    static std::string StripNumberFromEventName(std::string eventName);

    // --- For tests and tools

    static constexpr const char* CHINA_LTE_EVENT_KEY = "lte_china";
    static const std::string& GetDefaultEventCaption();   // the event's name in the schedule, whatever is forced
    static void ForceSavedEvent();
    static std::string StripIdFromEventName(std::string eventName);
    static std::vector<std::string> GetLocalEvents();   // a schedule to try things with, as the service writes one
};

}   // namespace game
