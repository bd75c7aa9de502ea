/*
 * Gives fixtures short access to items and missions, a kill that keeps the progress, and a way to
 * have every mission collected at once.
 */
#pragma once

#include "economy/Calculator.h"
#include "items/ItemInfo.h"
#include "missions/rules/MissionController.h"
#include "save/SaveSystem.h"
#include "support/WholeGame.h"

namespace game {

// What tests of the simulations with ranks share.
class BesideTheMain : public WholeGame {
protected:
    static ItemInfo& Item(std::string_view id) { return ItemInfo::FindItem(id); }
    static MissionController& Missions() { return *MissionController::GetMissionController(); }

    void SaveAndKill() {
        // Waits until the save is done, so that the next start finds what was just set.
        SaveSystem::SaveGameAndWait();
        Kill();
    }
    static void CollectAllMissions() {
        for (Mission& mission : Missions().missions()) mission.complete = mission.collected = true;
        Missions().UpdateMission();
    }
};

}   // namespace game
