/*
 * Links an item to the mission group that unlocks it, and tells whether the group is done, how far
 * it is, and whether its price can be paid. Each function asks MissionController for the group
 * anew and copes with an item that has none.
 */
#include "missions/rules/MissionUnlocks.h"

#include "core/Constants.h"
#include "core/GameScene.h"
#include "engine/base/Log.h"
#include "items/EventData.h"
#include "items/ItemUnlocks.h"
#include "missions/rules/MissionController.h"
#include "online/rules/telemetry/Analytics.h"

namespace game {

bool IsReadyForMissionUnlock(const ItemInfo& item) {
    const LTEData* event = LTEData::playing;
    // In the Beyond this holds throughout, in an event only if its data says so.
    bool areWon = GameScene::IsBeyond() || (event && event->missionsUnlockGenerators);
    if (item.OwnsAnyAmountOf() || !areWon) return false;
    const MissionGroup* group = MissionController::GetUnlockMissionGroupForItem(item);
    return group && group->IsComplete();
}

double GetTotalMissionUnlockProgress(const ItemInfo& item) {
    const MissionGroup* group = MissionController::GetUnlockMissionGroupForItem(item);
    if (!group) return 0;
    if (group->missions.empty()) return 1;
    double sum = 0;
    // Clamping keeps a surplus from covering for another mission: progress of 2.0 and 0.5 gives (1
    // + 0.5) / 2 = 0.75.
    for (const Mission* mission : group->missions) sum += std::clamp(mission->GetProgress(), 0.0f, 1.0f);
    return sum / double(group->missions.size());
}

bool ProgBarUnlock(ItemInfo& item) {
    const MissionGroup* group = MissionController::GetUnlockMissionGroupForItem(item);
    if (!group) {
        engine::LogWarning("No unlock mission group for {}, aborting", item.type);
        return false;
    }
    MissionPrice price;
    for (const Mission* mission : group->missions)
        if (mission->type == Mission::MissionType::Cost) price.Add(mission->reqItemId.Id(), mission->reqAmount);
    // The costs are gathered first and checked together, so nothing is taken unless the whole
    // price can be paid.
    if (Constants::SkipMissions || item.OwnsAnyAmountOf() || !price.CanBePaid()) return false;
    price.Pay();
    BringByMission(item);
    Analytics::LogFirstUpgrade(item.type, true);
    return true;
}

}   // namespace game
