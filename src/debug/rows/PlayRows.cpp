/*
 * Offers the rows of the Play page for the nanobots: readying their timer, supplying the virtual
 * player, and two switches for the assistants.
 */
#include "debug/rows/Rows.h"
#include "nanobots/rules/AssistantGroup.h"
#include "nanobots/rules/NanobotClock.h"

namespace game::DebugTables {

static const DebugGroup nanobots(DebugPage::Play, "Nanobots", []() -> Rows {
    return {Row::Button("Ready the nanobots", [] { boostTimer().ResetTimerToActive(false); }),
            Cheat("Give what the virtual player needs", AssistantGroup::RestartAITesters),
            Row::Switch("Older assistants", AssistantGroup::useLegacyNanobots),
            Row::Switch("Virtual Player", AssistantGroup::IsVirtualPlayerOn, [] {
                // The virtual player can be switched only where the assistants in service have a
                // toggle; otherwise the press just reports what is missing.
                AssistantGroup::InService().hasToggle ? AssistantGroup::Toggle()
                                                      : DebugAnswer::Miss("switch with the older assistants");
            })};
});

}   // namespace game::DebugTables
