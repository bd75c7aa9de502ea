#include "ui/panels/UnaskedPanels.h"

#include "core/GameScene.h"
#include "economy/ShootingStarController.h"
#include "save/SaveRestore.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"
#include "ui/panels/QuietMoment.h"
#include "ui/panels/UIBasePanel.h"

namespace game {

namespace {

struct Waiting {
    std::function<void()> show;
    std::string topic;
    SimulationOrigin simulation;
    QuietMoment moment{};   // each panel's own, so that none inherits the seconds of one that was taken back
};
engine::Lasting<std::vector<Waiting>> waiting;

// Whether a sequence runs, or the seconds of a star's boost. A sequence may free the player's input in the middle, for
// a card of its own, but the HUD is still away then.
bool IsSequenceRunning() {
    return !UIManager::IsInputEnabled || ShootingStarController::timeleft > 0 ||
           (ui().hud && ui().hud->GetState() == HudState::Unloaded);
}

}   // namespace

void UnaskedPanels::Open(std::function<void()> show, std::string_view topic) {
    if (opensUnaskedPanels) waiting->push_back({std::move(show), std::string(topic), GameScene::Simulation()});
}

void UnaskedPanels::TakeBack(std::string_view topic) {
    std::erase_if(*waiting, [topic](const Waiting& panel) { return panel.topic == topic; });
}

void UnaskedPanels::OnCreate() {
    SaveRestore::OnOtherGame.Connect(this, [] { waiting->clear(); });
}

void UnaskedPanels::OnFrame() {
    if (waiting->empty() || UIBasePanel::HasActivePanels() || IsSequenceRunning()) return;
    auto next = std::ranges::find(*waiting, GameScene::Simulation(), &Waiting::simulation);
    if (next == waiting->end() || !next->moment.HasCome()) return;
    std::function<void()> show = std::move(next->show);
    waiting->erase(next);
    show();
    if (UIBasePanel* panel = UIBasePanel::ActivePanel()) panel->cameByItself = true;
}

}   // namespace game
