#pragma once

#include "core/Simulation.h"
#include "economy/Calculator.h"
#include "events/rules/EventRun.h"
#include "items/ItemInfo.h"
#include "missions/rules/MissionController.h"
#include "online/rules/home/EventCalendar.h"
#include "save/SaveSystem.h"
#include "support/Goods.h"
#include "support/services/Online.h"

namespace game {

// An event of the test's choice, with its scene or without. The clock goes on to its next run.
class InEvent : public Online {
protected:
    static ItemInfo& Item(std::string_view id) { return ItemInfo::FindItem(id); }
    static MissionController& Missions() { return *MissionController::GetMissionController(); }

    // Starts the rules of the main simulation a minute after the event's next run has begun. An event that is never
    // scheduled is forced.
    void WaitForNext(const std::string& key) {
        Kill();
        StartProgram();
        std::vector<std::string> turn = LteServer::EventTurn();
        for (const std::string& text : EventCalendar(turn).Entries(engine::clocks().Utc(), int(turn.size()) + 1)) {
            LteServerData entry = *LteServer::ParamsToLteServerData(text);
            if (entry.id != key || entry.startDateTime < engine::clocks().Utc()) continue;
            clock.StartAt(entry.startDateTime + engine::Duration::Seconds(60));
            return GoOnline();
        }
        LteServer::openedfromDebug = true;
        LteServer::ForceEvent(key);
        GoOnline();
    }
    static void Enter() { Simulation::Start(SimulationOrigin::Event, LteServer::lte()->id); }
    void StartRules(const std::string& key) {
        WaitForNext(key);
        Enter();
    }
    // Opens the event's scene, and passes its opening words.
    void OpenScene(const std::string& key) {
        StartRules(key);
        Open("EventGame");
        Pass(2);
    }
    // Kills the game, and enters the same run from what is on the disk.
    void KillAndEnter() {
        Frame();
        Kill();
        GoOnline();
        Enter();
    }

    static void Buy(std::string_view id, int count = 1) {
        MeetNeeds(Item(id));
        Calculator::GivePayment(Item(id).costOrder(count) * 1.001);
        EXPECT_TRUE(Calculator::BuyItem(Item(id), count)) << id;
    }
    // Completes the missions up to this prize, and claims them.
    static void ClaimUpTo(std::string_view prize) {
        for (MissionGroup& group : Missions().missionGroups) {
            for (Mission* mission : group.missions) mission->complete = true;
            if (!group.IsCollected()) group.ClaimPrize(true);
            if (group.prizeID == prize) return;
        }
    }
};

}   // namespace game
