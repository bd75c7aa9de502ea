#include "ui/panels/UnaskedPanels.h"

#include "core/GameScene.h"
#include "save/SaveRestore.h"

#include <list>

namespace game {

namespace {

struct Waiting {
    std::function<void()> show;
    std::string topic;
    Weight weight;
    SimulationOrigin simulation;
};
engine::Lasting<std::list<Waiting>> waiting;   // each stands in the line by its address

}   // namespace

void UnaskedPanels::Open(std::function<void()> show, std::string_view topic, Weight weight) {
    if (opensUnaskedPanels) waiting->push_back({std::move(show), std::string(topic), weight, GameScene::Simulation()});
}

void UnaskedPanels::TakeBack(std::string_view topic) {
    std::erase_if(*waiting, [topic](const Waiting& panel) { return panel.topic == topic; });
}

void UnaskedPanels::OnCreate() {
    SaveRestore::OnOtherGame.Connect(this, [] { waiting->clear(); });
}

void UnaskedPanels::OnFrame() {
    auto next = waiting->end();
    for (auto panel = waiting->begin(); panel != waiting->end(); ++panel)
        if (panel->simulation == GameScene::Simulation() && HasTurn(&*panel, panel->weight)) next = panel;
    if (next == waiting->end()) return;
    auto show = std::move(next->show);   // it may add others
    waiting->erase(next);
    show();
}

}   // namespace game
