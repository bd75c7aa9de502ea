/*
 * Answers how far a group of missions has come, what its prize is worth, and pays that prize out.
 * The state of a group is derived from its missions each time, and for unlock and badge prizes
 * from the item as well. ClaimPrize ties it together: it checks the group, pays for an unlock,
 * marks the missions as collected, reports the claim, hands out other prizes, and then tells the
 * save system, the controller and the listeners.
 */
#include "core/Constants.h"
#include "core/GameScene.h"
#include "engine/base/EnumNames.h"
#include "items/ItemLiterals.h"
#include "items/ItemUnlocks.h"
#include "missions/rules/Mission.h"
#include "missions/rules/MissionController.h"
#include "missions/rules/MissionData.h"
#include "missions/rules/MissionUnlocks.h"
#include "missions/rules/PrimaryMissionController.h"
#include "missions/rules/Prize.h"
#include "online/rules/backend/PlayerStatistics.h"
#include "online/rules/telemetry/Analytics.h"
#include "save/SaveSystem.h"
#include "text/ReadableNumbers.h"

namespace game {

namespace {

// A group pays as a chapter mission does.
MissionsV2::Prize PrizeOf(const MissionGroup& group) {
    // A single reward is identified by prizeID and comes once. For the others, prizeID may hold
    // the amount, which GetPrizeAmount reads.
    return Reward::Of(group.prizeType).isSingle ? MissionsV2::Prize(group.prizeType, 1, group.prizeID)
                                                : MissionsV2::Prize(group.prizeType, group.GetPrizeAmount());
}

void Report(const MissionGroup& group) {
    std::string number = std::to_string(group.groupIndex);
    const MissionController* controller = MissionController::GetMissionController();
    // An event scene without a controller can't tell how many groups are required, so it doesn't
    // take this branch and sends no high scores.
    if (GameScene::IsEventScene() && controller) {
        Analytics::LogEventMissionComplete(number, "stat_enhancement_level"_item->OwnedInt());
        // The index of the claimed group serves as the number of groups done.
        int done = group.groupIndex, all = controller->RequiredMissionGroups();
        PlayerStatistics::LogHighScoreStatistics(
            {{PlayerStatistics::STAT_MISSION_COMPLETE, done}, {PlayerStatistics::STAT_MISSION_TOTAL, all}});
    } else if (GameScene::IsMainSim()) {
        // Relies on the group having at least one mission.
        Analytics::LogMissionComplete(number, group.missions.front()->reqItemId.Id());
    } else {
        Analytics::LogMissionComplete(number);
    }
    if (group.prizeType == Reward::Kind::Varadodiz)
        Analytics::LogMissionVaradodizReward(group.groupIndex, group.GetPrizeAmount());
}

}   // namespace

Reward::Kind KindOf(MissionGroup::PrizeType type) {
    using enum Reward::Kind;
    using Type = MissionGroup::PrizeType;
    // Translates the names of the older enum, some of which differ from today's kinds: Durire
    // becomes Logits and Leaderboard_currency becomes EventScore. Singularity_shard leaves the
    // switch and ends up as Shards, as would a value outside the enum.
    switch (type) {
        case Type::Lootbox: return Lootbox;
        case Type::Unlock: return Unlock;
        case Type::Card: return Card;
        case Type::Stardust: return Stardust;
        case Type::DarkMatter: return DarkMatter;
        case Type::Varadodiz: return Varadodiz;
        case Type::Durire: return Logits;
        case Type::Badge: return Badge;
        case Type::Entropy: return Entropy;
        case Type::Leaderboard_currency: return EventScore;
        case Type::Idea: return Ideas;
        case Type::LevelPoint: return LevelPoints;
        case Type::Metabit: return Metabits;
        case Type::Knowledge: return Knowledge;
        case Type::Singularity_shard: break;
    }
    return Shards;
}

std::optional<Reward::Kind> PrizeNamed(std::string_view name) {
    // Current reward names take precedence, and the older names are tried when no reward is found.
    // A name known to neither gives nullopt.
    if (const Reward* reward = Reward::Find(name)) return reward->kind;
    auto older = engine::MemberNamed<MissionGroup::PrizeType>(name);
    return older ? std::optional(KindOf(*older)) : std::nullopt;
}

bool MissionGroup::IsActive() const { return std::ranges::all_of(missions, &Mission::active); }
int MissionGroup::GetCompleted() const { return int(std::ranges::count_if(missions, &Mission::complete)); }
int MissionGroup::GetCollected() const { return int(std::ranges::count_if(missions, &Mission::collected)); }

bool MissionGroup::IsComplete() const {
    if (Constants::SkipMissions) return true;
    return std::ranges::all_of(missions, [](Mission* mission) {
        // In the main simulation the stored flag is brought up to date here, so this const
        // question writes to the missions. The search stops at the first incomplete mission, and
        // those after it keep their old flags. Elsewhere the stored flag is taken as it is.
        if (GameScene::IsMainSim()) mission->complete = mission->CheckCompleted();
        return mission->complete;
    });
}

bool MissionGroup::IsCollected() const {
    if (!std::ranges::all_of(missions, &Mission::collected)) return false;
    // With an unlock or badge prize, collected missions aren't enough: while the item still needs
    // its mission unlock, the group counts as uncollected and can be claimed again.
    const ItemInfo* item = GetPrizeUnlockInfo();
    return !item || !NeedsMissionUnlock(*item);
}

bool MissionGroup::UsesReadablePrizeAmount(Reward::Kind type) {
    using enum Reward::Kind;
    return type == Entropy || type == Ideas || type == Metabits || type == Knowledge;
}

double MissionGroup::GetPrizeAmount() const {
    // The amount may stand in either field. Entropy with prizeAmount 500 and prizeID "20" gives
    // 500, while Stardust with the same values gives 20. A prizeID that is no number parses to 0
    // and falls back to prizeAmount.
    if (UsesReadablePrizeAmount(prizeType) && prizeAmount != 0) return prizeAmount;
    double written = BigNumber::Parse(prizeID).value_or(0).ToDouble();
    return written != 0 ? written : prizeAmount;
}

std::string MissionGroup::GetAmt() const {
    if (UsesReadablePrizeAmount(prizeType)) return MakeReadableNumber(GetPrizeAmount(), {.compact = true});
    // An unlock or badge shows no amount, since its prizeID is the id of an item.
    return GetPrizeUnlockInfo() ? "" : prizeID;
}

ItemInfo* MissionGroup::GetPrizeUnlockInfo() const {
    // Never null for an unlock or a badge, which ClaimPrize relies on when it dereferences the
    // result.
    return prizeType == Reward::Kind::Unlock || prizeType == Reward::Kind::Badge ? &ItemInfo::FindItem(prizeID)
                                                                                 : nullptr;
}

const engine::Sprite* MissionGroup::GetIcon() const { return PrizeOf(*this).GetIcon(); }

// Returns false before any mission is marked, so a refused claim can be repeated. IsComplete isn't
// asked here, so that test is up to the caller. forceClaim only suppresses the popup and its wait
// for a queued cutscene; the price still has to be paid.
bool MissionGroup::ClaimPrize(bool forceClaim) {
    if (IsCollected()) {
        engine::LogError("Missions already collected");
        return false;
    }
    bool wantsPopup = GameScene::IsMainSim() && !forceClaim && !Constants::SkipCutscenes;
    if (wantsPopup && PrimaryMissionController::newLifeCutsceneQueued) return false;

    // The item costs what the group's missions asked the player to save up. If the player can't pay, the group stays
    // open.
    if (prizeType == Reward::Kind::Unlock) {
        ItemInfo& item = *GetPrizeUnlockInfo();
        // ProgBarUnlock also returns false for an item that is already owned or when missions are
        // skipped. Those two cases let the claim go on without payment.
        if (!ProgBarUnlock(item) && !item.OwnsAnyAmountOf() && !Constants::SkipMissions) return false;
    }
    for (Mission* mission : missions) mission->collected = true;
    Report(*this);
    // ProgBarUnlock has dealt with unlocks above, so collecting one here would hand it out a
    // second time.
    if (prizeType != Reward::Kind::Unlock) PrizeOf(*this).Collect({});

    SaveSystem::QueueSaveAtEndOfFrame();
    // Must follow the marking of the missions, so that the controller finds this group collected.
    if (MissionController* controller = MissionController::GetMissionController()) controller->UpdateMission();
    OnClaimed.Raise(*this, wantsPopup);
    return true;
}

}   // namespace game
