#pragma once

#include "beyond/rules/Beyond.h"
#include "economy/Calculator.h"
#include "items/ItemInfo.h"
#include "missions/rules/MissionController.h"
#include "save/SaveSystem.h"
#include "simulations/rules/Bars.h"
#include "support/WholeGame.h"

namespace game {

// The Beyond at a rank of the test's choice, with its scene or without.
class AmongTheStars : public WholeGame {
protected:
    static ItemInfo& Item(std::string_view id) { return ItemInfo::FindItem(id); }
    static MissionController& Missions() { return *MissionController::GetMissionController(); }

    void StartRules() { OpenWithoutScene(SimulationOrigin::Beyond); }
    // With one of each body that the ranks up to it bring.
    void StartRulesAt(int rank) {
        StartRules();
        Item("stat_beyond_rank").SetOwned(rank);
        for (ItemInfo* bar : Bars::All()) {
            if (!bar->HasRequiredRank()) continue;
            bar->SetOwned(1);
            bar->didShowCutscene = true;
        }
        SaveAndKill();
        StartRules();
    }
    void OpenAt(int rank) {
        StartRulesAt(rank);
        Kill();
        Open("lte_beyond");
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
