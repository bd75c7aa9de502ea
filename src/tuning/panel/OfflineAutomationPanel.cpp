#include "tuning/panel/OfflineAutomationPanel.h"

#include "core/GameScene.h"
#include "debug/rules/DebugController.h"
#include "tuning/panel/SceneStage.h"
#include "tuning/rules/autosim/OfflineAutomation.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/kit/UISpinner.h"

using namespace engine;

namespace game {

namespace {

// Plays the absence in frames. It is no UIBasePanel, because a run closes all of those.
class OfflinePopup final : public Component {
public:
    OfflineAutomation run;

    void OnFrame() override {
        if (!run.IsActive()) return;
        run.stage->ClosePanels();
        run.RunRound();
    }
};

void ShowSummary(const Panel& panel, const std::string& summary) {
    BuildScope building;
    Label& lines = Look::AddText(Look::AddPanelList(panel.object(), "summary"), "");
    lines.SetText(summary);
    Look::Align(lines, TextAlign::Center);
    panel.Button("w_ok", Look::MAIN, [panel] { panel.Close(); });
    Look::AddCloseButton(panel.object(), [panel] { panel.Close(); });
}

}   // namespace

bool AutomationController::Exists() { return GameScene::IsMainSim() && DebugController::CheckDebugMode(); }

void AutomationController::PopOffline(double offlineTime) {
    Panel panel(ui().GetPanelContainer(), "offline automation");
    panel.Title("Automate").Text(OfflineAutomation::GetTimeString(offlineTime));
    SceneObject& waiting = Look::AddRow(panel.object(), "spinner");
    waiting.Get<HorizontalLayout>()->SetAlignment(CENTER);
    SceneObject& clock = Look::AddIcon(waiting, FindSprite("ui/icons/time"), 48).object();
    clock.Add<UISpinner>([&](UISpinner& spinner) { spinner.icon = clock; });

    OfflineAutomation& run = panel.object().Add<OfflinePopup>().run;
    run.stage = &SceneStage::Instance();
    run.OnComplete.Connect(&run, [panel, &waiting, &run] {
        waiting.SetActive(false);
        ShowSummary(panel, run.Summary());
    });
    run.TriggerOffline(offlineTime);
}

}   // namespace game
