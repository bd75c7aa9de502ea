/*
 * Offers the rows of the Events page: starting an event of one's choice, cheats for badges, and
 * the prizes and pulls of the boards. The list of events stores only a caption. On the start, the
 * entries are made anew, the caption is matched to one of them, LteServer is told what to force,
 * and the scene EventGame is loaded, in that order.
 */
#include "core/Constants.h"
#include "debug/menu/DebugMenu.h"
#include "debug/rows/Rows.h"
#include "engine/base/EnumNames.h"
#include "events/badges/BadgeWidgets.h"
#include "events/hud/EventHud.h"
#include "events/rules/EventSchedule.h"
#include "gallery/rules/SpareGlobalLeaderboards.h"
#include "items/EventData.h"
#include "save/SaveFileIO.h"
#include "save/SaveSystem.h"
#include "save/migration/SaveRepairs.h"
#include "text/TextEdits.h"

using namespace engine;

namespace game::DebugTables {

namespace {

// Starts any event, whatever the schedule says.
namespace LTEDebugController {

// One of three cases: bReset leaves the event to the schedule, bSaved takes the saved one, and
// with neither set eventKey is forced.
struct LTEEntry {
    std::string caption, eventKey{};
    bool bReset = false, bSaved = false;
};

Lasting<std::string> chosen;

// The set sorts the names and merges events that share one. If the master data yields no name,
// those of the enum stand in, from 0 up to but without EventId::test.
std::set<std::string> EventNames() {
    std::set<std::string> names;
    for (const LTEData& event : *LteServer::masterLteData) names.insert(event.LTE_Name);
    names.erase("");
    if (!names.empty()) return names;
    for (int id = 0; id < int(LteServer::EventId::test); ++id) names.emplace(engine::NameOf(LteServer::EventId(id)));
    return names;
}

std::vector<LTEEntry> Entries() {
    std::vector<LTEEntry> entries = {
        {.caption = fmt::format("Default /* {} */", LteServer::GetDefaultEventCaption()), .bReset = true},
        {.caption = fmt::format("Saved /* {} */", LteServer::SAVED_EVENT_ID()), .bSaved = true}};
    for (const std::string& name : EventNames())
        entries.push_back({fmt::format("{0} /* {0}{1} */", name, LteServer::ForcedEventNumber), name});
    return entries;
}

std::vector<std::string> Captions() {
    std::vector<std::string> captions;
    for (LTEEntry& entry : Entries()) captions.push_back(std::move(entry.caption));
    return captions;
}

void LoadTestEvent() {
    std::vector<LTEEntry> entries = Entries();
    // Only the first word counts: the schedule may have changed the rest since the list was filled.
    auto isChosen = [](const LTEEntry& each) { return Split(each.caption, ' ')[0] == Split(*chosen, ' ')[0]; };
    auto entry = std::ranges::find_if(entries, isChosen);
    if (entry == entries.end()) return DebugAnswer::Miss("such event");
    // Saving comes before LteServer is touched, so a failure leaves the forced event as it was.
    if (!SaveSystem::SaveBeforeLeaving()) return SaveFileIO::TellThatSavingFails();
    LteServer::openedfromDebug = false;
    LteServer::ClearForcedEvent();   // an earlier choice would go before the schedule's own event
    LteServer::openedfromDebug = true;
    // The default entry takes neither branch: with the forced event cleared above, the schedule
    // decides.
    if (entry->bSaved) LteServer::ForceSavedEvent();
    else if (!entry->bReset) LteServer::ForceEvent(entry->eventKey);
    LteServer::ForceReloadEventParams();
    DebugAnswer::Say("********************** TestEvent: LOAD SCENE: EventGame *****************************");
    world().Load("EventGame");
}

void DisableBadgeBonus() {
    Constants::DisableBadgeBoost = true;
    for (const auto& object : world().Active().Objects()) {
        for (const LTE_Rerun_UI* panel : object->GetAllInChildren<LTE_Rerun_UI>()) panel->DisableBoost();
    }
}

}   // namespace LTEDebugController

// Makes a board in the active scene if none is loaded, so callers need no check. The text row of
// the boards asks in every frame, so merely showing that row is enough to create one.
GlobalLeaderboardManager& Board() {
    auto* board = FindLoaded<GlobalLeaderboardManager>();
    return board ? *board : world().Active().Add("global board").Add<GlobalLeaderboardManager>();
}

// The return type is spelled out because a lambda cannot deduce it from a braced list.
const DebugGroup start(DebugPage::Events, "Any event", []() -> Rows {
    using namespace LTEDebugController;
    return {Row::Choice("Event", Captions, chosen), Row::Button("Start the event", LoadTestEvent).Closing(),
            Row::Button("Offer to begin anew", [] { RebootEvent::ShowResetOffer(false); }).In(EVENT).Closing(),
            Row::Button("The same without badges", [] { RebootEvent::ShowResetOffer(true); }).In(EVENT).Closing()};
});

const DebugGroup badges(DebugPage::Events, "Badges", []() -> Rows {
    return {Cheat("No bonus of badges", LTEDebugController::DisableBadgeBonus),
            Cheat("Repair the fungi's badges", Fix_Fungi_Badges::GiveBadges)};
});

const DebugGroup boards(DebugPage::Events, "Boards", []() -> Rows {
    static Lasting<std::string> place = "1";
    // Closes the menu itself instead of using Closing(), so that it stays open when no prize could
    // be claimed.
    auto force = [] {
        if (Cheats::ForceClaimEventPrize(*place)) DebugMenu::Close();
    };
    return {Row::Field("Place", place).In({MAIN, DINOSAURS, BEYOND}),
            Row::Button("Owe its prize", force).In({MAIN, DINOSAURS, BEYOND}),
            Row::Button("Top of the board", [] { Board().triggerTopPull = true; }),
            Row::Button("Around me", [] { Board().triggerNeabryPull = true; }),
            Row::Line([] { return Utility::Verbatim(ReplaceAll(Board().demoDisplay, "\n", "   ")); })};
});

}   // namespace

}   // namespace game::DebugTables
