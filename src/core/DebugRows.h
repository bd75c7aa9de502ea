#pragma once

#include "core/SimulationOrigin.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Lasting.h"

namespace engine {
class SceneObject;
}

namespace game {

// The tabs of the debug menu. Each is to fit the window without scrolling, so that `--press` reaches all its rows.
enum class DebugPage { Money, Progress, Story, Beyond, Events, Shop, Saves, Services, Play, Tools, COUNT };
const char* NameOf(DebugPage page);
using engine::NameOf;   // the names of all other enums

// One row of the debug menu. `--press` finds it by its label, which no other row of its page has.
struct DebugRow {
    enum class Kind { Button, Line, Field, Choice, Widget };
    using Action = std::function<void()>;
    using Words = std::function<std::string()>;
    using Options = std::function<std::vector<std::string>()>;

    // -- The kinds

    static DebugRow Button(std::string label, Action action);
    // A button that says "ON" or "OFF" behind its label.
    static DebugRow Switch(std::string label, bool& flag);
    static DebugRow Switch(std::string label, std::function<bool()> isOn, Action toggle);
    // A text over the whole width, kept up to date. It may have tags.
    static DebugRow Line(Words words);
    // The text or choice of the developer is kept in a `Lasting`, which the buttons beside the row read.
    static DebugRow Field(std::string label, std::string& text, Action onChange = {});
    static DebugRow Choice(std::string label, Options options, std::string& chosen, Action onChange = {});
    // Anything else that a room wants to put on the menu.
    static DebugRow Widget(std::function<void(engine::SceneObject& parent)> build);

    // -- Options for any kind

    DebugRow In(std::vector<SimulationOrigin> where) &&;
    DebugRow In(SimulationOrigin where) && { return std::move(*this).In(std::vector{where}); }
    DebugRow Closing() &&;             // the menu and the settings close before the action
    DebugRow Saying(Words words) &&;   // the row shows these words in place of its label

    bool IsPresent() const;   // whether the running simulation has this row
    std::string Caption() const { return words ? words() : label; }

    Kind kind = Kind::Button;
    std::string label;
    Action action;
    Words words;
    std::vector<SimulationOrigin> simulations;   // the simulations that have the row; empty for all
    bool closesMenu = false;
    std::string* value = nullptr;
    Options options;
    std::function<void(engine::SceneObject&)> build;
};

// Rows under a heading. A room adds its own at file scope; they are made only when somebody opens the menu:
//
//     const DebugGroup rows(DebugPage::Play, "Robot", []() -> DebugGroup::Rows {
//         return {DebugRow::Button("Start the robot", Robot::Start).In(SimulationOrigin::MainSimulation).Closing(),
//                 DebugRow::Switch("Robot taps", Robot::taps)};
//     });
class DebugGroup {
public:
    using Rows = std::vector<DebugRow>;

    // If the page already has this heading, the program doesn't start.
    DebugGroup(DebugPage page, std::string_view heading, Rows (*rows)());
    ~DebugGroup();
    DebugGroup(const DebugGroup&) = delete;

    const DebugPage page;
    const std::string_view heading;

    Rows PresentRows() const;
    // The groups of a page, in the order of their headings.
    static std::vector<const DebugGroup*> On(DebugPage page);

private:
    Rows (*rows)();
};

}   // namespace game
