#pragma once

#include "tutorial/steps/Tutorial.h"

// The tutorials of what the main simulation brings after its first run.
namespace game {

// Leads from the first level to the research chips.
class Main_Tutorial_SimLevel final : public Tutorial {
public:
    Main_Tutorial_SimLevel();

    bool CheckTutorialStartConditions() override;

private:
    engine::Routine ShowSimPanelLevelButton();
    void HideTutorialArrow();
    void ShowSimLevelPopUp();

    OwnedHint tutArrowRealityEngine{{.kind = HintRow::Kind::Button, .target = "Engine", .term = "tut_way_to_engine"}};
    OwnedHint tutArrowSimLevel{{.kind = HintRow::Kind::Button, .target = "Chips", .term = "tut_open_chips"}};
};

// Shows scientific notation when numbers grow long, and asks whether it shall stay. Only the answer is saved: a player
// who leaves without one is asked again.
class Main_Tutorial_CurrencyNote final : public Tutorial {
public:
    static constexpr double THRESHOLD = 1e18;

    Main_Tutorial_CurrencyNote();

    void OnDestroy() override;
    bool IsSkipped() const override;
    bool CheckTutorialStartConditions() override;

private:
    bool IsDue() const override;
    void Accept() override;
    void ShowCurrencyNotationPopUp();
};

class Main_Tutorial_VaradodizSyn final : public Tutorial {
public:
    Main_Tutorial_VaradodizSyn();

    void OnCreate() override;

private:
    bool IsDue() const override;
};

// Tells of logits and explorations when their rock has cracked. It never starts by itself.
class Main_Tutorial_EventIntro final : public Tutorial {
public:
    Main_Tutorial_EventIntro();

    bool CheckAndTriggerTutorial();   // false for a player who has been told, or has never rebooted
    void EndTutorial() override;

private:
    bool IsOver() const override { return true; }
    engine::Routine GiveLogitsAndShowPanel();
    void ShowEventIntroModal();

    TutorialHold explorePortalButton;
};

// Tells a player who is back from the first reboot that there are explorations to come.
class Event_Tutorial_ReturnToMain final : public Tutorial {
public:
    Event_Tutorial_ReturnToMain();

private:
    bool MayBegin() const override;
};

}   // namespace game
