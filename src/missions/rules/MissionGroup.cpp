#include "core/Constants.h"
#include "core/GameScene.h"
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

using enum MissionGroup::PrizeType;

namespace {

// A group pays as a chapter mission does.
std::unique_ptr<MissionsV2::Prize> PrizeOf(const MissionGroup& group) {
    Reward::Kind kind = KindOf(group.prizeType);
    return Reward::Of(kind).isSingle ? MissionsV2::MakePrize(kind, 1, group.prizeID)
                                     : MissionsV2::MakePrize(kind, group.GetPrizeAmount(), "");
}

void Report(const MissionGroup& group) {
    std::string number = std::to_string(group.groupIndex);
    const MissionController* controller = MissionController::GetMissionController();
    if (GameScene::IsEventScene() && controller) {
        Analytics::LogEventMissionComplete(number, "stat_enhancement_level"_item->OwnedInt());
        int done = group.groupIndex, all = controller->RequiredMissionGroups();
        PlayerStatistics::LogHighScoreStatistics({{"mission_complete", done}, {"mission_total", all}});
    } else if (GameScene::IsMainSim()) {
        Analytics::LogMissionComplete(number, group.missions.front()->reqItemId.Id());
    } else {
        Analytics::LogMissionComplete(number);
    }
    if (group.prizeType == Varadodiz) Analytics::LogMissionVaradodizReward(group.groupIndex, group.GetPrizeAmount());
}

}   // namespace

Reward::Kind KindOf(MissionGroup::PrizeType type) {
    switch (type) {
        case Lootbox: return Reward::Kind::Lootbox;
        case Unlock: return Reward::Kind::Unlock;
        case Card: return Reward::Kind::Card;
        case Stardust: return Reward::Kind::Stardust;
        case DarkMatter: return Reward::Kind::DarkMatter;
        case Varadodiz: return Reward::Kind::Varadodiz;
        case Durire: return Reward::Kind::Logits;
        case Badge: return Reward::Kind::Badge;
        case Entropy: return Reward::Kind::Entropy;
        case Leaderboard_currency: return Reward::Kind::EventScore;
        case Idea: return Reward::Kind::Ideas;
        case LevelPoint: return Reward::Kind::LevelPoints;
        case Metabit: return Reward::Kind::Metabits;
        case Knowledge: return Reward::Kind::Knowledge;
        case Singularity_shard: break;
    }
    return Reward::Kind::Shards;
}

bool MissionGroup::IsActive() const { return std::ranges::all_of(missions, &Mission::active); }
int MissionGroup::GetCompleted() const { return int(std::ranges::count_if(missions, &Mission::complete)); }
int MissionGroup::GetCollected() const { return int(std::ranges::count_if(missions, &Mission::collected)); }

bool MissionGroup::IsComplete() const {
    if (Constants::SkipMissions) return true;
    return std::ranges::all_of(missions, [](Mission* mission) {
        if (GameScene::IsMainSim()) mission->complete = mission->CheckCompleted();
        return mission->complete;
    });
}

bool MissionGroup::IsCollected() const {
    if (!std::ranges::all_of(missions, &Mission::collected)) return false;
    const ItemInfo* item = GetPrizeUnlockInfo();
    return !item || !NeedsMissionUnlock(*item);
}

bool MissionGroup::UsesReadablePrizeAmount(PrizeType type) {
    return type == Entropy || type == Idea || type == Metabit || type == Knowledge;
}

double MissionGroup::GetPrizeAmount() const {
    if (UsesReadablePrizeAmount(prizeType) && prizeAmount != 0) return prizeAmount;
    double written = BigNumber::Parse(prizeID).value_or(0).ToDouble();
    return written != 0 ? written : prizeAmount;
}

std::string MissionGroup::GetAmt() const {
    if (UsesReadablePrizeAmount(prizeType)) return MakeReadableNumber(GetPrizeAmount(), {.compact = true});
    return prizeType == Unlock || prizeType == Badge ? "" : prizeID;
}

ItemInfo* MissionGroup::GetPrizeUnlockInfo() const {
    return prizeType == Unlock || prizeType == Badge ? &ItemInfo::FindItem(prizeID) : nullptr;
}

const engine::Sprite* MissionGroup::GetIcon() const { return PrizeOf(*this)->GetIcon(); }

bool MissionGroup::ClaimPrize(bool forceClaim) {
    if (IsCollected()) {
        engine::LogError("Missions already collected");
        return false;
    }
    bool wantsPopup = GameScene::IsMainSim() && !forceClaim && !Constants::SkipCutscenes;
    if (wantsPopup && PrimaryMissionController::newLifeCutsceneQueued) return false;

    // The item costs what the group's missions asked the player to save up. If the player can't pay, the group stays
    // open.
    if (prizeType == Unlock) {
        ItemInfo& item = *GetPrizeUnlockInfo();
        if (!ProgBarUnlock(item) && !item.OwnsAnyAmountOf() && !Constants::SkipMissions) return false;
    }
    for (Mission* mission : missions) mission->collected = true;
    Report(*this);
    if (prizeType != Unlock) PrizeOf(*this)->Collect({});

    SaveSystem::QueueSaveAtEndOfFrame();
    if (MissionController* controller = MissionController::GetMissionController()) controller->UpdateMission();
    OnClaimed.Raise(*this, wantsPopup);
    return true;
}

}   // namespace game
