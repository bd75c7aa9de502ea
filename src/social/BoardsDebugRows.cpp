// Debug rows for what the boards can do and no button of the game asks for.

#include "core/DebugRows.h"
#include "events/rules/EventRace.h"
#include "online/rules/backend/BackendLogin.h"
#include "social/profile/ProfilePanels.h"
#include "social/rules/boards/SegmentedLeaderboardManager.h"

namespace game {

namespace {

void ReadGroupAgain() {
    SegmentedLeaderboardManager* board = SegmentedLeaderboardManager::instance();
    if (board && board->IsReady()) board->StartLeaderboardSearchViaIndex();
}

void ShowOwnCardAtTheSide() { ProfilePanels::ShowPlayerProfileAtTheSide(BackendLogin::playerId()); }

const DebugGroup rows(DebugPage::Events, "Among others", []() -> DebugGroup::Rows {
    return {DebugRow::Button("Finish the race", EventRace::ShowRaceEnding).In(SimulationOrigin::Event).Closing(),
            DebugRow::Button("Read the group again", ReadGroupAgain).In(SimulationOrigin::Event),
            DebugRow::Button("Card at the side", ShowOwnCardAtTheSide).Closing()};
});

}   // namespace

}   // namespace game
