#pragma once

#include "tutorial/steps/Tutorial.h"

// The tutorials of the first run, in the order in which a player meets them.
namespace game {

// Leads to the first entropy, and starts again until the player has some. It belongs to the variant of the first run
// only.
class Main_Tutorial_Earth final : public Tutorial {
    bool IsDue() const override;
    bool IsOver() const override;
    void Accept() override;
};

// Leads from the Earth to the first amino acid. A player who tries in vain to buy the acid is told why.
class Main_Tutorial_Soup final : public Tutorial {
public:
    int aminoCantAffordTapThreshold = 5;

    void EndTutorial() override;

private:
    void RunTutorialStep(TutorialStep& step) override;
    void OnCantAffordDuringAminoStep();

    int aminoCantAffordTaps = 0;
    engine::ScopedConnection refusals;
    engine::RoutineHandle explanation;   // waits until nothing else has the player's attention
};

// Explains what generators are, and what missions pay.
class Main_Tutorial_Amino final : public Tutorial {
public:
    Main_Tutorial_Amino();

private:
    OwnedHint tutArrowMission{{.kind = HintRow::Kind::Button, .target = "claim life", .term = "tut_claim_again"}};
};

// Explains the gardens, and after them the boost.
class Main_Tutorial_Garden final : public Tutorial {
public:
    Main_Tutorial_Garden();

    void StartTutorial(int step) override;
    void OnBoostButtonClicked();

    void OnCreate() override;

private:
    void Accept() override;
    void ShowSimulationGardenPopup();
    void OnOkayButtonPressed();
    engine::Routine DoAdBoostButtonTutorial(TutorialHold shrunk);

    bool knowsGardens = false;   // the player has gone to one without being led
    TutorialHold btnHyper;
    OwnedHint btnHyperArrow{{.kind = HintRow::Kind::Button, .target = "Boost", .term = "tut_boost"}};
    OwnedHint earthArrow{{.kind = HintRow::Kind::Button, .target = "Earth", .term = "tut_way_to_earth"}};
};

class Main_Tutorial_Dashboard final : public Tutorial {
public:
    Main_Tutorial_Dashboard();

    void StartTutorial(int step) override;

private:
    void ShowSidepanelPopup();

    bool knowsDashboard = false;
    OwnedHint tutArrow{{.kind = HintRow::Kind::Button, .target = "Life", .term = "tut_open_dashboard"}};
};

// Gives a quarter of an hour of time flux, and the Varadodiz for the next.
class Main_Tutorial_Timeflux final : public Tutorial {
public:
    Main_Tutorial_Timeflux();

private:
    engine::Routine ShowTimeFluxPopup();
    engine::Routine WaitForTimeWarpCompletion();
    void ShowBoostShopPopup();
    void GiveVaradodiz();
};

}   // namespace game
