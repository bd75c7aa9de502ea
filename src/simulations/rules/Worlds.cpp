/*
 * Tends the gates between the main simulation and the other worlds. Their state lives in items the
 * player owns: one counts the taps, the rock stands for cracked, the achievement for open. Tap
 * leads into Crack once the goal is met, and Crack gives the rock, then the achievement, then
 * tells its listeners and saves. Beside the gates stand small questions and rewards: ranks, a tap
 * gift, a claim timer and badges.
 */
#include "simulations/rules/Worlds.h"

#include "core/SimulationTraits.h"
#include "engine/base/Random.h"
#include "items/Achievement.h"
#include "items/ItemLiterals.h"
#include "items/ItemMatchers.h"
#include "items/ItemUnlocks.h"
#include "level/rules/PlayerLevel.h"
#include "missions/rules/MissionController.h"
#include "rewards/rules/Grants.h"
#include "save/SaveSystem.h"
#include "save/SavedMark.h"
#include "save/TimerManager.h"
#include "simulations/rules/BlackHole.h"
#include "text/LocalizedUiText.h"

namespace game {

static SavedMark blackHoleGifts("beyondpromo");

static std::span<const WorldGate> Gates() {
    using enum SimulationOrigin;
    static const WorldGate GATES[] = {
        {Dinosaurs, "item_the_rock"_item, "gs_rock_click"_item, 200, "achievement_dinosaur"_item,
         "gate_left_dinosaurs"},
        {Beyond, "item_the_blackhole"_item, "gs_beyond_click"_item, 200, "achievement_beyond"_item, "gate_left_beyond"},
        {Event, "item_exploration_hub"_item, "gs_explore_click"_item, 50, "achievement_explore_fix"_item,
         "gate_left_event"}};
    return GATES;
}

// A world without a gate, such as the main simulation, gets the first gate in the table.
// IsWorldOpen therefore settles that case before it asks.
const WorldGate& WorldGate::Of(SimulationOrigin world) {
    auto gate = std::ranges::find(Gates(), world, &WorldGate::world);
    return gate == Gates().end() ? Gates().front() : *gate;
}

const WorldGate* WorldGate::OfRock(std::string_view item) {
    for (const WorldGate& gate : Gates())
        if (gate.rock.GetId() == item) return &gate;
    return nullptr;
}

bool WorldGate::IsOpen() const { return achievement->OwnsAnyAmountOf(); }
bool WorldGate::IsCracked() const { return IsOpen() || rock->OwnsAnyAmountOf(); }
bool WorldGate::IsReached() const { return rock.OrNull() && !rock->locked(); }
int WorldGate::RequiredLevel() const {
    // The required score has to be passed, not just met: 9 makes level 10 the first that will do,
    // while zero or less asks for nothing.
    int above = rock->GetRequiredSimScore();
    return above > 0 ? above + 1 : 0;
}
bool WorldGate::IsBehindLevel() const { return !IsCracked() && PlayerLevel::currentLevel() < RequiredLevel(); }
bool WorldGate::IsGoldenRock() const {
    return world == SimulationOrigin::Event && "ftue_eventreturn_tut_started"_item->OwnsAnyAmountOf();
}
// The clamp keeps extra taps from going below zero: 250 taps on a goal of 200 leave 0, so Progress
// stays between 0 and 1.
int WorldGate::TapsLeft() const { return std::clamp(clickGoal - taps->OwnedInt(), 0, clickGoal); }

std::string WorldGate::WhatIsLeft() const {
    if (!IsStanding()) return "";
    int left = TapsLeft();
    return LocalizedUiText::Format(tapsLeftTerm, left > 0 ? left : *BlackHole::clicksToCrack);
}

bool WorldGate::Tap() const {
    if (!IsStanding()) return false;
    taps->ModifyOwned(1);
    return TapsLeft() == 0 && Crack();
}

bool WorldGate::Crack() const {
    if (IsCracked()) return false;
    BringByMission(*rock);
    Achievement::MarkAndCheck(achievement.GetId());
    // MarkAndCheck earns nothing if the achievement is checked in its own world only.
    if (!IsOpen()) achievement->SetOwned(Achievement::EARNED);
    // Listeners run before the save, so that what they give the player can be written along with
    // the crack.
    OnCracked.Raise(world);
    SaveSystem::SaveGame();
    return true;
}

bool IsWorldOpen(SimulationOrigin world) {
    return world == SimulationOrigin::MainSimulation || WorldGate::Of(world).IsOpen();
}

int RankIn(SimulationOrigin world) { return (*TraitsOf(world).rank)->OwnedInt(); }

void HideTheRockStoryItemAfterUnlock(SimulationOrigin world) {
    const WorldGate& gate = WorldGate::Of(world);
    if (!gate.IsOpen()) return;
    // Read before the rock is handed over, since afterwards it would be true for everyone.
    bool wasOwned = gate.rock->OwnsAnyAmountOf();
    if (!wasOwned) gate.rock->SetOwned(1);
    std::vector<Mission>& missions = MissionController::GetMissionController()->missions();
    for (auto mission = missions.begin(); mission != missions.end(); ++mission) {
        if (mission->reqItemId != gate.rock.GetId()) continue;
        auto next = std::next(mission);
        // A rock owned beforehand leaves its mission complete but still to be collected. The
        // mission counts as collected if the rock was given just now or if, in the Beyond, the
        // mission after it has been collected already.
        bool isPassed = world == SimulationOrigin::Beyond && next != missions.end() && next->collected;
        (wasOwned && !isPassed ? mission->complete : mission->collected) = true;
    }
}

bool TryBlackHoleGift() {
    constexpr int MOST = 100;
    // One tap in a hundred on average gets past the roll, and once 100 gifts are stored even a
    // lucky tap brings none.
    if (!engine::random().Chance(0.01) || blackHoleGifts.Get() >= MOST) return false;
    blackHoleGifts.Set(blackHoleGifts.Get() + 1);
    Grants::GiveUnseen(Reward::Kind::Varadodiz, 1);
    return true;
}

bool IsAstronomyClaimDue() {
    return TimerManager::TimerExists(AstronomyClaimTimer) &&
           TimerManager::GetRemainingTime(AstronomyClaimTimer) <= engine::Duration();
}

const std::vector<ItemInfo*>& Badges() {
    static const ItemInfoMatcher badges(
        [](const ItemInfo& item) { return item.ContainsMetaTag(MetaTag::ACHIEVEMENT_BADGE); });
    return badges.Matches();
}

int UniqueBadgeCount() { return int(std::ranges::count_if(Badges(), &ItemInfo::OwnsAnyAmountOf)); }

}   // namespace game
