#pragma once

#include "engine/base/Lock.h"
#include "tutorial/steps/Tutorial.h"

// The tutorials of the reality engine.
namespace game {

// Leads from the closed engine to the second world. Starts again for a player in the engine without the compiler.
class RE_First_Reboot_Tutorial final : public Tutorial {
public:
    RE_First_Reboot_Tutorial();

private:
    bool IsDue() const override;
    bool IsOver() const override;
    engine::Routine ShowComplexityPopup(engine::Duration delay);
    void ShowEndingPopup(engine::Duration delay);
};

// Says once that a second reboot would pay. No notice says so before.
class Second_Reboot_Tutorial final : public Tutorial {
public:
    Second_Reboot_Tutorial();

    bool IsSkipped() const override;
    void EndTutorial() override;

private:
    void Accept() override;
    bool MayBegin() const override;
    void ShowNudgePopup();
    engine::Routine Nudge();

    engine::RoutineHandle routine;
    engine::Lock::Hold notice;
};

// Gives a nanobot to a player who has come to the first crash without one.
class First_Nanobot_Tutorial final : public Tutorial {
public:
    First_Nanobot_Tutorial();

    void EndTutorial() override;
    void OnFrame() override;

private:
    bool IsDue() const override;
    bool MayBegin() const override;
    void HideRebootBtn();
    void ShowRebootBtn() { rebootButton.reset(); }
    void ShowEndingPopup();

    TutorialHold rebootButton;
};

}   // namespace game
