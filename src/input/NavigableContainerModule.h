#pragma once

#include "engine/canvas/Button.h"
#include "engine/canvas/Image.h"
#include "ui/navigation/rules/GamepadRules.h"

namespace engine {
class DropDown;
}

namespace Tarn::Quill::Gamepad {
struct DialogAnswers;
}

namespace game {

class DashboardPanel;
class UIBasePanel;

// The way through panels without a mouse: arrows, Tab or a controller's cross go from one thing to the next; Enter,
// Space or the lower button presses it. One ring of light shows where the focus is, and is gone as soon as the mouse
// moves. It stands on the root of the UI and serves the newest panel by itself. While none is open, the controller's
// driver may lend it, frame by frame, to the side panel or to whatever can be pressed.
class NavigableContainerModule final : public engine::Component {
public:
    void OnFrame() override;

    // Goes through the rows of the side panel's open tab, and over its sides to the tabs beside it.
    void SidePanelInteractionModule();
    // Goes through all buttons that a pointer could press now, beginning with `first` or else with the one on which the
    // player was last. False if there are none.
    bool SteerOnScreen(engine::Control* first = nullptr);

    // --- For tests and tools

    engine::SceneObject* Focused() const { return focused.Get(); }

private:
    using Way = Tarn::Quill::Gamepad::DirectionRepeat::Way;
    using Targets = std::function<std::vector<engine::Control*>()>;

    void SteerPanel(UIBasePanel& panel);
    void AnswerWithController(UIBasePanel& panel, const Targets& targets);
    bool IsMeantFor(const Tarn::Quill::Gamepad::DialogAnswers& answers) const;   // whether Enter or OK is
    void SteerTab(DashboardPanel& tab);
    void StepThroughTab(DashboardPanel& tab, Way way);
    void ChangeTab(int direction);
    void Lend(const engine::Mortal& to);

    std::optional<Way> ControllerWay();
    // Goes to the nearest control in this direction; a slider moves itself first. False if there is none.
    bool Move(const Targets& targets, Way way, engine::Control* first = nullptr);
    // Nobody can mark the words above a list's first control and below its last one: pushed on from there, the list
    // scrolls. False at its end.
    bool ScrollOn(int up) const;
    void Step(const Targets& targets, int by, engine::Control* first = nullptr);   // in reading order
    void Focus(engine::SceneObject* object);
    engine::Control* FocusedControl() const { return focused ? focused->Get<engine::Control>() : nullptr; }

    // A press counts when it ends on what it began on.
    void Hold(engine::Control* control);
    void Release();
    void LetGo();   // ends a hold without pressing the control
    void PressWithController();

    double lastPress = -1;                    // of Enter or OK, in real time
    bool isHammering = false;                 // the last press came right after another
    engine::Ref<const engine::Mortal> user;   // whom the focus serves
    bool isLent = false;
    engine::Ref<engine::SceneObject> focused;
    double strayUntil = -1;   // OK has led to the focus, and takes nothing rare there before this time
    using Mark = std::pair<engine::Ref<const engine::Mortal>, engine::Ref<engine::SceneObject>>;
    std::vector<Mark> marks;                     // where the focus was on panels that others cover now
    engine::Ref<engine::DropDown> focusedList;   // the focus is on one of its options
    engine::Ref<engine::Control> held, lastOnScreen;
    engine::Ref<engine::Image> ring;
    engine::Ref<DashboardPanel> openTab;
    Tarn::Quill::Gamepad::DirectionRepeat repeat;
};

}   // namespace game
