/*
 * Changes item counts, missions and event prizes directly, as shortcuts for the debug menu. Most
 * item shortcuts describe their wish as a rule from item to amount and hand it to SetEach, or as a
 * list of ids for Set; some build on one another, as UnlockEnding and UnlockMars do on
 * UnlockCulture. Amounts are set and not added, so a shortcut can also lower what a player owns.
 * NoteItemsChanged is a separate step that the item shortcuts leave to their caller.
 */
#include "debug/rules/Cheats.h"

#include "beyond/rules/DispatchManager.h"
#include "core/DebugAnswer.h"
#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "engine/base/Digits.h"
#include "items/ItemCards.h"
#include "items/ItemLiterals.h"
#include "missions/rules/MissionController.h"
#include "save/SaveSystem.h"
#include "social/rules/boards/SegmentedLeaderboardPrizeCheck.h"

using namespace engine;

namespace game::Cheats {

namespace {

// Sets how many of each item are owned. `amount` answers none for an item that stays as it is.
void SetEach(const std::function<std::optional<double>(const ItemInfo&)>& amount) {
    // Error items are skipped before the rule is asked, so no rule has to deal with them.
    for (auto& [id, item] : ItemInfo::items()) {
        if (item->IsErrorItem()) continue;
        if (std::optional<double> wanted = amount(*item)) item->SetOwned(*wanted);
    }
}

void Set(double amount, std::initializer_list<const char*> ids) {
    for (const char* id : ids) {
        // An id that the game doesn't know is passed over without a message, and the rest of the
        // list is still set.
        if (ItemInfo* item = ItemInfo::FindItemOrNull(id)) item->SetOwned(amount);
    }
}

std::optional<double> AmountByNodeType(const ItemInfo& item) {
    switch (item.nodeType) {
        case NodeType::GENERATOR: return 1;
        case NodeType::PROGRESS_BAR: return 250;
        case NodeType::MANAGER: return 10;
        default: return {};
    }
}

}   // namespace

// The order matters: the cached values are dropped before the rates are worked out, and listeners
// are told last, when both are up to date.
void NoteItemsChanged() {
    ItemInfo::InvalidateCaches();
    Calculator::SetRateCache();
    Calculator::CallOnUpdate();
    OnItemsChanged.Raise();
}

// -- Items

void UnlockAll() {
    // A player who owns 40 of an item is left with 1. UnlockMissing is the one that spares what is
    // owned.
    SetEach([](const ItemInfo&) { return 1; });
}

void UnlockMissing() {
    SetEach([](const ItemInfo& item) { return item.BigOwned().IsZero() ? std::optional(1.0) : std::nullopt; });
}

void UnlockByNodeType() { SetEach(AmountByNodeType); }

void BeyondUnlockAll() {
    SetEach([](const ItemInfo& item) -> std::optional<double> {
        // Base items have no amount by node type, so the two kinds wanted here are told by their
        // tags. A base item with neither tag stays as it is.
        if (item.nodeType != NodeType::BASE) return AmountByNodeType(item);
        if (item.ContainsMetaTag(MetaTag::BEYOND_HISTORIC)) return DispatchManager::MOST_HISTORIC_RUNS;
        if (item.ContainsMetaTag(MetaTag::BEYOND_CONSTELLATION)) return item.levels[1];
        return {};
    });
}

void UnlockAllRanks() {
    // In the Beyond only its own rank statistic is set, to 20. Elsewhere every item of the STAT
    // category goes to 50, apart from stat_dino_prestige.
    if (GameScene::IsBeyond()) return Set(20, {"stat_beyond_rank"_id});
    SetEach([](const ItemInfo& item) {
        bool isRaised = item.category == CategoryType::STAT && item.type != "stat_dino_prestige"_id;
        return isRaised ? std::optional(50.0) : std::nullopt;
    });
}

void UnlockDinosaurEnd() {
    Set(50, {"stat_dino_rank"_id});
    SetEach([](const ItemInfo& item) -> std::optional<double> {
        // Cards are taken out of the usual amounts: common ones get 20 instead of 10, and the
        // others keep their count.
        if (item.nodeType != NodeType::MANAGER) return AmountByNodeType(item);
        return IsCommonCardMetatype(item) ? std::optional(20.0) : std::nullopt;
    });
}

void UnlockCulture() {
    Set(1, {"item_brain_25"_id, "item_brain"_id, "item_primate"_id, "item_tetropods"_id, "item_earth"_id});
    Set(0, {"item_monkey"_id, "item_lizard"_id});
    Calculator::GivePayment(Cry::MakeA(1e13));
}

void UnlockEnding() {
    UnlockCulture();
    Set(1, {"tech_emergent_technoligy"_id, "t_genome"_id});
    // UnlockCulture has already paid 1e13 through MakeA, so that part comes to 2e13 in all, with
    // 1.7e13 through MakeB on top.
    Calculator::GivePayment(Cry::MakeA(1e13) + Cry::MakeB(1.7e13));
}

void UnlockMars() {
    Set(1, {"tech_information_technoligy"_id, "tech_atomic_bomb"_id, "tech_computer"_id, "tech_emergent_technoligy"_id,
            "tech_internet"_id, "t_mars_mission"_id, "t_space_station"_id, "tech_drones"_id, "t_man_space"_id,
            "achievement_empire"_id, "achievement_soup"_id, "achievement_thinking"_id});
    UnlockCulture();
}

void DeleteSharks() {
    Set(0, {"item_shark_leopard"_id, "achievement_leopard"_id, "item_shark_tiger"_id, "achievement_tiger"_id,
            "item_shark_whale"_id, "achievement_whale"_id, "item_shark_white"_id, "achievement_white"_id,
            "item_shark_hammer"_id, "achievement_hammer"_id, "item_shark_megalodon"_id, "achivement_megalodon"_id,
            "item_shark"_id});
    DebugAnswer::Say("SHARKS DELETED");
    // Saved before the scene changes, so that the game which starts anew from the loader finds the
    // sharks gone.
    SaveSystem::SaveGame();
    world().Load("Loader");
}

// -- Missions

void CompleteNextMissionGroup() {
    std::vector<MissionGroup>& groups = MissionController::GetMissionController()->missionGroups;
    // Only the first group that isn't complete is finished, so repeated calls work through the
    // groups in order. With none left, nothing happens.
    auto open = std::ranges::find_if_not(groups, &MissionGroup::IsComplete);
    if (open == groups.end()) return;
    for (Mission* mission : open->missions) mission->complete = true;
}

void CompleteDispatchMissions() {
    auto isRunning = [](const ItemInfo* mission) {
        return DispatchManager::StateOf(*mission) == DispatchManager::State::Running;
    };
    // Warns when nothing is running. Otherwise only running missions have their progress set to 0,
    // and those in other states are left alone.
    if (std::ranges::none_of(DispatchManager::All(), isRunning))
        return DebugAnswer::Give(LogLevel::Warning, "No dispatch missions");
    for (ItemInfo* mission : DispatchManager::All()) {
        if (isRunning(mission)) mission->progress = 0;
    }
}

bool ForceClaimEventPrize(std::string_view place) {
    std::optional<int> rank = ReadInteger<int>(Trim(place));
    if (!rank) return DebugAnswer::Refuse("Bad string: \"{}\" is no place", place);
    if (*rank < 1 || *rank > 999) return DebugAnswer::Refuse("out of rage: {} is no place from 1 to 999", *rank);
    SegmentedLeaderboardPrizeCheck* check = SegmentedLeaderboardPrizeCheck::instance();
    if (!check) return DebugAnswer::Refuse("Nobody checks for prizes here");
    // Both fields are set before CheckEvent is called, so that this check already finds the forced
    // place.
    check->debugForceRank = *rank;
    check->debugForcePrize = true;
    check->CheckEvent();
    DebugAnswer::Say("time to go rank {}", *rank);
    return true;
}

}   // namespace game::Cheats
