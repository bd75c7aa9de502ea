#pragma once

#include "events/rules/EventSchedule.h"

namespace game {

// The way into an event. All doors but the hub open its panel, and the panel's button calls OnPressedJoin.
namespace EventEntry {

// Opens the panel of an entry, or of the current one. Without the server's time nothing opens.
void DisplayLteStatus(const LteServerData* entry = nullptr);
void OnPressedJoin();
// An event that begins anew may show what not everybody wants to see. Then this asks whether to `goOn`; false if there
// is nothing to ask.
bool ShowContentWarning(std::function<void()> goOn);
void DisplayYouNeedToUpdate();
void OnGetUpdate();   // opens the address in the setting "update_page"

// The prize of the last event's board. While a prize waits, the doors lead to it instead of the event's panel.
struct WaitingPrize {
    const LTEData* oldEventData = nullptr;
    bool prizeCollectReady = false;   // the player's place is known
    std::function<void()> OpenCollectPrizePopup;
};
inline engine::Lasting<std::optional<WaitingPrize>> waitingPrize;
bool TryOpenWaitingPrize();   // false unless a prize is ready

bool IsInProgress(const LteServerData& entry);   // the saved progress belongs to this entry
bool IsUpcoming(const LteServerData& entry);

}   // namespace EventEntry

}   // namespace game
