/*
 * Works out whether the way to the first reboot is hidden, waiting or open, from two missions, the
 * flatworm and one stat that remembers the opening. Step moves it from waiting to open and can be
 * called again and again, since it returns at once when the stat is owned.
 */
#include "prestige/rules/FirstRebootGate.h"

#include "economy/Calculator.h"
#include "items/ItemLiterals.h"
#include "missions/rules/PrimaryMissionController.h"
#include "save/SaveSystem.h"

namespace game {

// Null if there are no primary missions or none with this id, so callers must check.
static const MissionsV2::Mission* FindMission(std::string_view id) {
    const PrimaryMissionController* missions = primaryMissions();
    return missions ? missions->Unit().FindMission(id) : nullptr;
}

static bool IsCollected(std::string_view missionId) {
    const MissionsV2::Mission* mission = FindMission(missionId);
    return mission && mission->collected;
}

static ItemInfo& PrizeClaimed() { return *"stat_first_reboot_prize_claimed"_item; }

void FirstRebootGate::Start() {
    if (primaryMissions() && !FindMission("item_flat_worm"_id)) engine::LogWarning("Flatworm mission not found");
}

FirstRebootGate::State FirstRebootGate::CurrentState() {
    if (Calculator::HasPrestigedMainSim() || !"item_flat_worm"_item->OwnsAnyAmountOf() ||
        !IsCollected("item_flat_worm"_id))
        return State::Hidden;
    return PrizeClaimed().OwnsAnyAmountOf() ? State::Open : State::Waiting;
}

double FirstRebootGate::Hurdle() {
    const MissionsV2::Mission* mission = FindMission("stat_entropy_2");
    return mission && !mission->objectives.empty() ? mission->objectives[0].reqAmount : 1;
}

float FirstRebootGate::Progress() {
    const MissionsV2::Mission* mission = FindMission("stat_entropy_2");
    return mission && !mission->objectives.empty() ? std::min(mission->objectives[0].GetProgress(), 1.f) : 0;
}

void FirstRebootGate::Step() {
    if (PrizeClaimed().OwnsAnyAmountOf()) return;
    // This must come before the state is asked: after a reboot the state is Hidden, and the stat
    // would stay unset. Nothing is announced here.
    if (Calculator::HasPrestigedMainSim()) return PrizeClaimed().SetOwned(1);
    if (CurrentState() != State::Waiting || !IsCollected("stat_entropy_2")) return;
    // The stat is set before the save, which is to contain it, and before the event, whose
    // listeners then find the gate open.
    PrizeClaimed().SetOwned(1);
    SaveSystem::SaveGame();
    OnCollected.Raise();
}

}   // namespace game
