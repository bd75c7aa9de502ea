/*
 * Offers two press saves in a panel and loads the chosen one behind a fade to black.
 */
#include "debug/saves/PressSaveMenu.h"

#include "debug/rules/PressSaveManager.h"
#include "gallery/widgets/DecisionPanelContentSO.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;

namespace game {

void PressSaveMenu::OpenPressSaveMenu() {
    const DecisionPanelContentSO content{
        .header = {"save_pick_title"},
        .body = {"save_pick_body"},
        .showCancelButton = true,
        .decisionPanelButtons = {{{"save_pick_future"}, Look::MAIN}, {{"save_pick_end"}, Look::MAIN}}};
    // In the order of the buttons above.
    const std::function<void()> actions[] = {[this] { OnStartFutureSave(); }, [this] { OnEndFutureSave(); }};
    panel = ui().ShowDecisionPanel(content.ToParams(actions));
}

Routine PressSaveMenu::OnSaveCo(int saveIndex) {
    // Lives as long as the routine, so input is held through the fade and a second choice can't
    // start meanwhile.
    InputHold input = ui().HoldInput();
    Image& black = *ui().black;
    black.SetColor(BLACK.WithAlpha(0));
    co_await FadeTo(black, 1, 1_s).InRealTime();
    if (panel) panel->ClosePanel();
    // If the save can't be loaded, the black is taken away again; otherwise the player would be
    // left with a dark screen.
    if (!PressSaveManager::LoadPressSave(PressSaveManager::GetPressSave(saveIndex))) black.SetColor(CLEAR);
}

}   // namespace game
