#pragma once

#include "beyond/rules/Beyond.h"
#include "simulations/rules/Bars.h"
#include "support/worlds/BesideTheMain.h"

namespace game {

// The Beyond at a rank of the test's choice, with its scene or without.
class AmongTheStars : public BesideTheMain {
protected:
    void StartRules() { OpenWithoutScene(SimulationOrigin::Beyond); }
    // Starts at this rank, with one of each body that the ranks up to it bring.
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
};

}   // namespace game
