#pragma once

#include "engine/base/Lock.h"
#include "tutorial/steps/Tutorial.h"
#include "ui/kit/AutoRotationMaintainer.h"

namespace game {

// Leads from the first stardust to the first card. Nanobots wait until this tutorial is over.
class Beyond_Start_Tutorial final : public Tutorial {
public:
    int overrideRank = 2;   // the tutorial is skipped from this rank on

    Beyond_Start_Tutorial();

    void Initialize() override;
    void EndTutorial() override;

    void OnCreate() override;
    void OnDestroy() override;

private:
    bool IsDue() const override;
    bool IsOver() const override { return !IsDue(); }
};

// Has the player send the first mission to the stars, in the visit in which the Moon is revealed. Until the mission is
// under way, everything that doesn't lead to it is covered.
class Beyond_Dispatch_Tutorial final : public engine::Component {
public:
    enum class TutorialState : int {
        Ready,
        SidePanelWaiting,
        TabWaiting,
        MissionSlotWaiting,
        MissionStarted,
        MissionFinished,
        Finished,
    };
    static constexpr const char* tutorial_key = "Beyond_Dispatch_Tutorial";   // the key of its preference

    inline static engine::Ref<Beyond_Dispatch_Tutorial> instance;

    TutorialState currentState = TutorialState::Ready;
    bool inTutorial = false;

    void StartTutorial();   // once in a visit
    void FinishTutorial();

    void OnCreate() override;

    // --- For tests and tools

    static TutorialState GetCurrentState(int state);

private:
    engine::Routine Begin();
    void FollowTheHud();
    void Enter(TutorialState state);
    void FinishMission(const char* header);

    engine::RoutineHandle beginning;
    engine::Lock::Hold teaching;
    std::vector<TutorialHold> holds;   // the holds of the current state
    std::optional<RotationHold> rotation;
    OwnedHint tabPointer{{.kind = HintRow::Kind::Button, .target = "Dispatch", .term = "s_tut_dispatch_tab"}};
    OwnedHint slotPointer{{.kind = HintRow::Kind::Button, .target = "slot 0", .term = "s_tut_dispatch_slot"}};
    OwnedHint missionPointer{
        {.kind = HintRow::Kind::OnPanel, .target = "send beyond_dispatch_phobos", .term = "s_tut_dispatch_phobos"}};
};

// Asks for clicks at the beginning of each rank: until the first Sun can be paid, they are all that the player has.
class StardustAgain final : public engine::Component {
public:
    void OnFixedStep() override;

private:
    OwnedHint tap{{.kind = HintRow::Kind::Tap, .term = "s_tut_tap"}};
};

// Shows the way to the second star, for the player who has come as far as the first.
class HideBeyond18Tutorial final : public engine::Component {
public:
    int minRank = 18;

    void OnFixedStep() override;

private:
    OwnedHint targetObj{{.kind = HintRow::Kind::Buy, .target = "s_barnard_star", .term = "s_tut_next_star"}};
};

}   // namespace game
