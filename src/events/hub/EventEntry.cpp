/*
 * Decides what a way into an event does: open its panel, ask for an update, lead to a waiting
 * prize or pass the player on into the event. DisplayLteStatus hands an entry and its data to
 * ExplorationPanel, whose enter button comes back here for TryOpenWaitingPrize, ShowContentWarning
 * and at last OnPressedJoin. The functions ask LteServer afresh on each call, so a panel left open
 * does not act on an old schedule.
 */
#include "events/hub/EventEntry.h"

#include "core/GameScene.h"
#include "core/Settings.h"
#include "engine/input/Input.h"
#include "events/hub/ExplorationPanel.h"
#include "game/TransitionUI.h"
#include "text/LocalizedUiText.h"
#include "text/TextEdits.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/panels/VisitPage.h"

using namespace engine;

namespace game::EventEntry {

void DisplayLteStatus(const LteServerData* entry) {
    if (!entry) entry = LteServer::lte();
    // With no entry given and no current event, `entry` is still null here, so this check has to
    // come before `entry->id` is read.
    if (!LteServer::ServerConnectedAndHasTime() || !entry)
        return LogWarning("Attempt to open event panel without internet or server time blocked");
    // An entry whose id has no data here cannot be described, so the player is asked to update
    // instead.
    if (const LTEData* event = LteServer::FindData(entry->id)) ExplorationPanel::Init(*entry, *event);
    else DisplayYouNeedToUpdate();
}

void OnPressedJoin() {
    if (LteServer::NeedsUpdate()) return DisplayYouNeedToUpdate();
    // A second press while the transition runs, or a press inside the event's scene, does nothing.
    if (!GameScene::IsEventScene() && !TransitionUI::IsUnderWay()) UIManager::EnterExplore();
}

bool ShowContentWarning(std::function<void()> goOn) {
    const LTEData* event = LteServer::loadedData();
    // When this returns false, `goOn` has not been called and the caller must go on by itself.
    if (!event || event->contentWarning.empty() || !LteServer::DoesPlayerNeedReset()) return false;
    // The warning may stand there until another event has begun.
    auto goOnInTime = [goOn = std::move(goOn), name = LteServer::lte()->name] {
        // The state is asked first, so lte() is read only while an event is active. If its name
        // differs from the captured one, the press just closes the panel.
        if (LteServer::state() == LteServer::EventServerState::ACTIVE && LteServer::lte()->name == name) goOn();
    };
    ui().ShowDecisionPanel({.headerText = "w_content_warning_title",
                            .bodyText = LocalizedUiText::Get("w_content_warning_desc") + "\n\n" +
                                        LocalizedUiText::Get(event->contentWarning),
                            .spriteURL = "sprites/uiNobake/sensitive_content",
                            .spriteHeight = 160,
                            .buttonParams = {{.color = Look::MAIN,
                                              .text = "d_continue",
                                              .onButtonDown = std::move(goOnInTime),
                                              .closePanelOnButtonDown = true},
                                             {.color = Look::DISMISS, .text = "w_close"}}});
    return true;
}

void DisplayYouNeedToUpdate() {
    UIDecisionPanelParams panel{.headerText = "w_update_req",
                                .bodyText = "w_update_req_msg",
                                .spriteURL = "sprites/uiNobake/cloudLoad",
                                .spriteHeight = 130,
                                .pause = false,
                                .showCloseButton = true,
                                .dismissOnBackgroundTouch = true,
                                .layoutSpacing = 0};
    // Without an address to open, the panel offers only "w_later".
    if (!Setting("update_page").empty())
        panel.buttonParams = {{.color = Look::MAIN,
                               .text = Utility::CapitalizeAllLetter(LocalizedUiText::Get("w_get")),
                               .onButtonDown = OnGetUpdate,
                               .closePanelOnButtonDown = true}};
    panel.buttonParams.push_back({.color = Look::DISMISS, .text = "w_later"});
    ui().ShowDecisionPanel(panel);
}

void OnGetUpdate() { VisitPage(Setting("update_page")); }

bool TryOpenWaitingPrize() {
    // A copy, so the callback stays alive while it runs, even if opening the popup empties
    // `waitingPrize`.
    std::optional<WaitingPrize> prize = *waitingPrize;
    if (!prize || !prize->prizeCollectReady) return false;
    prize->OpenCollectPrizePopup();
    return true;
}

bool IsInProgress(const LteServerData& entry) { return entry.name == LteServer::SAVED_EVENT_ID(); }
// At the very moment of the start the entry no longer counts as upcoming.
bool IsUpcoming(const LteServerData& entry) { return LteServer::nowDateTime() < entry.startDateTime; }

}   // namespace game::EventEntry
