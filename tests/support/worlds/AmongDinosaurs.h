#pragma once

#include "support/worlds/BesideTheMain.h"

namespace game {

// The dinosaur simulation at a rank of the test's choice, with its scene or without.
class AmongDinosaurs : public BesideTheMain {
protected:
    void StartRules() { OpenWithoutScene(SimulationOrigin::Dinosaurs); }
    void StartRulesAt(int rank, int prestige = 0) {
        StartRules();
        Item("stat_dino_rank").SetOwned(rank);
        Item("stat_dino_prestige").SetOwned(prestige);
        SaveAndKill();
        StartRules();
    }
    void OpenAt(int rank, int prestige = 0) {
        StartRulesAt(rank, prestige);
        Kill();
        Open("lte_template");
        Pass(2);
    }
};

}   // namespace game
