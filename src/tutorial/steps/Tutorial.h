#pragma once

#include <list>
#include <map>

#include "tutorial/hints/TutorialHint.h"
#include "tutorial/rules/TutorialScript.h"
#include "tutorial/steps/TutorialHolds.h"
#include "ui/panels/UIDecisionPanelParams.h"

namespace game {

// Watches for the moment that its script names, and then leads the player through its steps. What a step shows and
// locks ends with that step, with the tutorial, or with the scene. One that is over costs nothing.
//
// A derived class adds what is special: a condition, and the operations that the steps call by name.
class Tutorial : public engine::Component {
public:
    Tutorial();

    TutorialScript script;
    bool isInitialized = false;
    bool thisTutorialActive = false;   // the tutorial runs, or is about to
    int stepIndex = 0;
    TutorialStep* currentStep = nullptr;   // the last step, once the tutorial has ended

    std::vector<TutorialStep>& Steps();
    void SetGroup(std::string value) { currentGroup = std::move(value); }   // "A", "B", or any other for its own steps

    virtual bool IsSkipped() const { return script.start.IsSkipped(); }
    virtual void Initialize();
    // True once, when its moment has come and the stage is free. Its flag is saved by then, unless `isFlaggedAtStart`.
    virtual bool CheckTutorialStartConditions();
    virtual void StartTutorial(int step = 0);
    virtual void EndTutorial();
    void SetPopupAsClosed();

    void CheckScript() const;   // reports what the script names and the scene lacks

    void OnFrame() override;

protected:
    using Operation = TutorialScript::Operation;
    bool isFlaggedAtStart = false;   // a player who leaves before the first step is taught the next time
    void Offer(std::string name, std::function<void()> call, Operation kind = Operation::Plain);

    virtual bool IsDue() const { return script.start.IsDue(); }
    virtual bool IsOver() const { return script.start.HasStarted(); }   // over for this visit of the scene
    virtual void Accept();                                              // sets the flag and saves
    virtual bool MayBegin() const;                                      // asked before the delay, and after it
    virtual void RunTutorialStep(TutorialStep& step);

    // Opens a panel as soon as the delay is over and the stage is free. `then` runs however the panel is closed.
    engine::RoutineHandle Tell(UIDecisionPanelParams panel, std::function<void()> then = {},
                               engine::Duration delay = {});
    // Tells something to a player who knows it already, by a line in the world or beside a button. The line goes by
    // itself.
    engine::RoutineHandle Mention(HintRow line, std::vector<std::string> details = {}, std::function<void()> then = {});
    void CompleteStep();

private:
    engine::Routine StartSoon();
    engine::Routine TellSoon(UIDecisionPanelParams panel, engine::Duration delay);
    engine::Routine MentionNow(HintRow row, std::vector<std::string> details, std::function<void()> then);
    void Advance();
    void ApplyTutorialGameSettings(const TutorialStep& step);
    void RestoreGameSettings();
    void Call(const std::vector<TutorialStep::Call>& calls);

    std::string currentGroup = "off";
    std::map<std::string, std::pair<std::function<void()>, Operation>> operations;
    bool isRunning = false, hasHiddenMissions = false;
    std::vector<TutorialHold> holds;   // the holds of the current step
    std::list<OwnedHint> hints;
};

// A button that only closes its panel.
std::vector<UIDecisionPanelButtonParams> OneButton(const engine::Color& color, std::string text = "w_ok");

}   // namespace game
