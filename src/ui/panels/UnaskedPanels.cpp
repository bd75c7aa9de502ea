#include "ui/panels/UnaskedPanels.h"

#include "core/GameScene.h"
#include "engine/base/Clocks.h"
#include "engine/canvas/Pointers.h"
#include "engine/input/Input.h"
#include "save/SaveRestore.h"

#include <list>

using namespace engine;

namespace game {

namespace {

struct Waiting {
    std::function<void()> show;
    std::string topic;
    Weight weight;
    SimulationOrigin simulation;
    bool letsLook;
    double free = 0;   // for so many seconds, the player has been free without a break
};
Lasting<std::list<Waiting>> waiting;   // each stands in the line by its address
Lasting<double> lastPress = -1000;     // real time; a moment later for the mouse

void WatchPresses() {
    auto isPress = [](const InputEvent& e) {
        return e.kind == InputEvent::KeyDown || e.kind == InputEvent::ButtonDown;
    };
    if (pointers().AreClicking() || std::ranges::any_of(input().Events(), isPress)) lastPress = clocks().RealTime();
}

// Whoever never rests, or leaves an arrow where it is, gets the panel somewhat later.
bool HasLooked(const Waiting& panel) {
    constexpr double LOOK = 8, LONGEST_LOOK = 30;   // seconds
    return panel.free >= (UnaskedPanels::AreHandsAtRest() && !arrowLeads ? LOOK : LONGEST_LOOK);
}

}   // namespace

void UnaskedPanels::Open(std::function<void()> show, std::string_view topic, Weight weight, bool letsLook) {
    if (opensUnaskedPanels)
        waiting->push_back({std::move(show), std::string(topic), weight, GameScene::Simulation(), letsLook});
}

void UnaskedPanels::TakeBack(std::string_view topic) {
    std::erase_if(*waiting, [topic](const Waiting& panel) { return panel.topic == topic; });
}

bool UnaskedPanels::AreHandsAtRest() {
    constexpr double REST = 1.5;   // seconds
    return clocks().RealTime() - lastPress >= REST;
}

void UnaskedPanels::OnCreate() {
    SaveRestore::OnOtherGame.Connect(this, [] { waiting->clear(); });
}

void UnaskedPanels::OnFrame() {
    WatchPresses();
    auto next = waiting->end();
    for (auto panel = waiting->begin(); panel != waiting->end(); ++panel) {
        if (panel->simulation != GameScene::Simulation()) continue;
        panel->free = IsPlayerFree() ? panel->free + clocks().RealDeltaTime() : 0;
        if ((!panel->letsLook || HasLooked(*panel)) && HasTurn(&*panel, panel->weight)) next = panel;
    }
    if (next == waiting->end()) return;
    auto show = std::move(next->show);   // it may add others
    waiting->erase(next);
    show();
}

}   // namespace game
