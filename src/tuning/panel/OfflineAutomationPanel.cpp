/*
 * Plays an absence out as rounds of an automated run behind a waiting panel, then swaps that panel
 * for a summary. PopOffline builds the panel, hangs the component that owns the run on it,
 * connects the end of the run and triggers it last. From then on the component's OnFrame drives
 * the run, one round a frame, until the completion handler closes the panel and shows the result.
 */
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
        // Closing comes before each round, so a panel that opened since the last frame is gone
        // when the round is played.
        run.stage->ClosePanels();
        run.RunRound();
    }
};

// Unlike the panel of the run, this one can be closed with keys and controllers, too.
void ShowSummary(const std::string& time, const std::string& summary) {
    Template list("summary", [summary](SceneObject& panel) -> SceneObject& {
        SceneObject& rows = Look::AddPanelList(panel, "summary");
        Label& lines = Look::AddText(rows, "");
        lines.SetText(summary);
        Look::Align(lines, TextAlign::Center);
        return *rows.Parent();
    });
    ui().ShowDecisionPanel({.headerText = "Automate",
                            .subheaderText = time,
                            .buttonParams = {AnswerButton(Look::MAIN, "w_ok")},
                            .objParams = {{.made = list}},
                            .pause = false,
                            .showCloseButton = true});
}

}   // namespace

bool AutomationController::Exists() { return GameScene::IsMainSim() && DebugController::CheckDebugMode(); }

void AutomationController::PopOffline(double offlineTime) {
    Panel panel(ui().GetPanelContainer(), "offline automation");
    std::string time = OfflineAutomation::GetTimeString(offlineTime);
    panel.Title("Automate").Text(time);
    SceneObject& waiting = Look::AddRow(panel.object(), "spinner");
    waiting.Get<HorizontalLayout>()->SetAlignment(CENTER);
    SceneObject& clock = Look::AddIcon(waiting, FindSprite("ui/icons/time"), 48).object();
    clock.Add<UISpinner>([&](UISpinner& spinner) { spinner.icon = clock; });

    OfflineAutomation& run = panel.object().Add<OfflinePopup>().run;
    run.stage = &SceneStage::Instance();
    // The connection is made before the run is triggered, so that no end can come unheard. Panel
    // and time are captured by value, because both are locals of this call and the run goes on for
    // many frames after it.
    run.OnComplete.Connect(&run, [panel, time, &run] {
        panel.Close();
        ShowSummary(time, run.Summary());
    });
    run.TriggerOffline(offlineTime);
}

}   // namespace game
