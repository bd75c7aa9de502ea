#include "ui/panels/UnaskedPanels.h"

#include "core/GameScene.h"
#include "core/NewLife.h"
#include "economy/ShootingStarController.h"
#include "engine/base/Clocks.h"
#include "save/SaveRestore.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"
#include "ui/panels/UIBasePanel.h"

namespace game {

namespace {

struct Waiting {
    std::function<void()> show;
    std::string topic;
    SimulationOrigin simulation;
};
engine::Lasting<std::vector<Waiting>> waiting;

struct Told {
    Waiting story;
    engine::Ref<UIBasePanel> panel{};
};
engine::Lasting<Told> latest;
engine::Lasting<double> readsUntil = 0;   // in real time

// Whether a sequence runs or is about to, or the seconds of a star's boost. A sequence may free the player's input in
// the middle, for a card of its own, but the HUD is still away then.
bool IsSequenceRunning() {
    return !UIManager::IsInputEnabled || newLifeInProgress || ShootingStarController::timeleft > 0 ||
           (ui().hud && ui().hud->GetState() == HudState::Unloaded);
}

}   // namespace

void UnaskedPanels::Open(std::function<void()> show, std::string_view topic) {
    if (opensUnaskedPanels) waiting->push_back({std::move(show), std::string(topic), GameScene::Simulation()});
}

void UnaskedPanels::TakeBack(std::string_view topic) {
    std::erase_if(*waiting, [topic](const Waiting& panel) { return panel.topic == topic; });
}

void UnaskedPanels::ComeAgain() {
    if (latest->panel && !latest->panel->IsClosing()) waiting->insert(waiting->begin(), latest->story);
}

void UnaskedPanels::LetRead(engine::Duration duration) {
    readsUntil = engine::clocks().RealTime() + duration.Seconds();
}

bool UnaskedPanels::IsReading() { return engine::clocks().RealTime() < readsUntil; }

void UnaskedPanels::OnCreate() {
    SaveRestore::OnOtherGame.Connect(this, [] { waiting->clear(); });
}

void UnaskedPanels::OnFrame() {
    if (waiting->empty() || UIBasePanel::HasActivePanels() || IsReading() || IsSequenceRunning()) return;
    auto next = std::ranges::find(*waiting, GameScene::Simulation(), &Waiting::simulation);
    if (next == waiting->end()) return;
    latest = Told{std::move(*next)};
    waiting->erase(next);
    latest->story.show();
    latest->panel = UIBasePanel::ActivePanel();
    if (latest->panel) latest->panel->enableButtonDelay = UIBasePanel::UNASKED_DELAY;
}

}   // namespace game
