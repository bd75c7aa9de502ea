/*
 * Sets up a chosen rank by way of the save: StartRulesAt gives the items in a first run, saves and
 * kills it, then starts again, so the rules load with the ranks already there.
 */
#pragma once

#include "economy/Calculator.h"
#include "items/ItemInfo.h"
#include "missions/rules/MissionController.h"
#include "save/SaveSystem.h"
#include "support/WholeGame.h"

namespace game {

// The dinosaur simulation at a rank of the test's choice, with its scene or without.
class AmongDinosaurs : public WholeGame {
protected:
    static ItemInfo& Item(std::string_view id) { return ItemInfo::FindItem(id); }
    static MissionController& Missions() { return *MissionController::GetMissionController(); }

    void StartRules() { OpenWithoutScene(SimulationOrigin::Dinosaurs); }
    void StartRulesAt(int rank, int prestige = 0) {
        StartRules();
        Item("stat_dino_rank").SetOwned(rank);
        Item("stat_dino_prestige").SetOwned(prestige);
        // The ranks reach the next start only through the save, so it has to be written before the
        // run is killed.
        SaveAndKill();
        StartRules();
    }
    void OpenAt(int rank, int prestige = 0) {
        StartRulesAt(rank, prestige);
        // StartRulesAt has saved the ranks already, so killing its second run doesn't lose them.
        Kill();
        Open("lte_template");
        Pass(2);
    }
    void SaveAndKill() {
        SaveSystem::SaveGameAndWait();
        Kill();
    }

    static void CollectAllMissions() {
        for (Mission& mission : Missions().missions()) mission.complete = mission.collected = true;
        Missions().UpdateMission();
    }
};

}   // namespace game
