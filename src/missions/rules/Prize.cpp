#include "missions/rules/Prize.h"

#include "core/BigDoubleUtil.h"
#include "core/Constants.h"
#include "core/GameScene.h"
#include "engine/pictures/Sprite.h"
#include "items/ItemLiterals.h"
#include "items/ItemUnlocks.h"
#include "missions/rules/MissionData.h"
#include "online/rules/backend/PlayerStatistics.h"
#include "online/rules/telemetry/Analytics.h"
#include "rewards/rules/Grants.h"
#include "rewards/rules/PrizeShows.h"
#include "text/ReadableNumbers.h"

namespace MissionsV2 {

using namespace game;
using engine::FindSprite;
using engine::Sprite;

namespace {

void PayIntoBank(const Cry& amount) { Grants::Give({.amount = amount, .reason = Grant::Reason::Mission}); }

void Pay(Grant::Kind kind, double count, std::string box = "") {
    Grants::Give({.kind = kind, .count = count, .box = std::move(box), .reason = Grant::Reason::Mission});
}

std::string ShortNumber(BigNumber amount) { return MakeReadableNumber(amount, {.compact = true, .omitsZeros = true}); }

}   // namespace

void ClaimPrize(Mission& mission) {
    if (std::exchange(mission.collected, true)) return;
    for (const auto& prize : mission.prizes) prize->Collect(mission);
}

// --- Currencies

void CurrencyPrize::Collect(const Mission& mission) const {
    double plain = BigDoubleUtil::TryDowncast(amount, BigDoubleUtil::Silently).value;
    switch (currencyType) {
        case PrizeCurrency::ENTROPY: return PayIntoBank(Cry::MakeA(amount));
        case PrizeCurrency::IDEA: return PayIntoBank(Cry::MakeB(amount));
        case PrizeCurrency::VARADODIZ:
            if (!mission.id.empty()) Analytics::LogMissionVaradodizRewardV2(mission.ChapterId, mission.id, plain);
            return PayIntoBank(Cry::MakeC(plain));
        case PrizeCurrency::ENTROBIT: return PayIntoBank(Cry::MakeD(plain));
        case PrizeCurrency::IDEABIT: return PayIntoBank(Cry::MakeG(plain));
        case PrizeCurrency::DARK_MATTER:
            return GameScene::IsMainSim() ? Pay(Grant::Kind::DarkMatter, plain) : PayIntoBank(Cry::MakeE(plain));
        case PrizeCurrency::MUTAGEN:
            if (GameScene::IsMainSim()) Pay(Grant::Kind::Mutagen, plain);
    }
}

const Sprite* CurrencyPrize::GetIcon() const {
    switch (currencyType) {
        case PrizeCurrency::ENTROPY: return FindSprite("sprites/ui/entropy");
        case PrizeCurrency::IDEA: return FindSprite("sprites/ui/idea");
        case PrizeCurrency::VARADODIZ:
            return FindSprite(fmt::format("sprites/ui/reward-{}cube", amount <= 1 ? 1 : amount <= 2 ? 2 : 5));
        case PrizeCurrency::ENTROBIT: return FindSprite("sprites/uiNobake/entrobitTut");
        case PrizeCurrency::IDEABIT: return FindSprite("sprites/uiNobake/ideabitTut");
        case PrizeCurrency::DARK_MATTER: return "stat_dark_matter"_item->icon();
        case PrizeCurrency::MUTAGEN: return "stat_science"_item->icon();
    }
    return nullptr;
}

std::string CurrencyPrize::GetAmountText() const { return ShortNumber(amount); }

void SpecialCurrency::Collect(const Mission&) const {
    switch (currencyType) {
        case SpecialCurrencyType::DURIRE: return Pay(Grant::Kind::Logits, amount);
        case SpecialCurrencyType::LEVEL_POINT: return Pay(Grant::Kind::LevelPoints, amount);
        case SpecialCurrencyType::SINGULARITY_SHARD: return Pay(Grant::Kind::Shards, amount);
    }
}

const Sprite* SpecialCurrency::GetIcon() const {
    switch (currencyType) {
        case SpecialCurrencyType::DURIRE: return "stat_durire"_item->icon();
        case SpecialCurrencyType::LEVEL_POINT: return FindSprite("sprites/uiNobake/_levelPoint");
        case SpecialCurrencyType::SINGULARITY_SHARD: return FindSprite("sprites/uiNobake/singularity_shard");
    }
    return nullptr;
}

std::string SpecialCurrency::GetAmountText() const { return ShortNumber(amount); }

void LeaderboardScorePrize::Collect(const Mission&) const { Pay(Grant::Kind::EventScore, std::trunc(amount)); }
const Sprite* LeaderboardScorePrize::GetIcon() const { return "stat_event_leaderboard_currency"_item->icon(); }
std::string LeaderboardScorePrize::GetAmountText() const { return ShortNumber(amount); }

// --- Items

const Sprite* ItemPrize::GetIcon() const { return ItemInfo::FindItem(itemId).icon(); }

void CardPrize::Collect(const Mission&) const { PrizeShows::GrantCard(ItemInfo::FindItem(itemId)); }

void BadgeUnlockPrize::Collect(const Mission&) const {
    UnlockBadge(ItemInfo::FindItem(itemId));
    PlayerStatistics::SubmitProfileStats(1);
}

void ProgressBarUnlockPrize::Collect(const Mission& mission) const {
    MissionPrice price;
    for (const Objective& objective : mission.objectives)
        if (objective.type == ObjectiveType::Cost) price.Add(objective.reqItemId.Id(), objective.reqAmount);
    if (!Constants::SkipMissions) price.Pay();
    BringByMission(ItemInfo::FindItem(itemId));
}

// --- Boxes

void LootboxPrize::Collect(const Mission&) const { PrizeShows::GrantBox(lootboxId); }
const Sprite* LootboxPrize::GetIcon() const { return PrizeShows::BoxIcon(lootboxId); }

std::string PrimaryLootboxPrize::ResolveLootboxId() const { return Grants::ResolveBoxId(lootboxId); }

void PrimaryLootboxPrize::Collect(const Mission&) const {
    if (!GameScene::IsMainSim())
        return engine::LogError("Primary lootbox rewards can only be collected in the Primary simulation.");
    if (!IsValid()) return engine::LogError("Invalid Primary lootbox reward: {} x{}.", lootboxId, amount);
    Pay(Grant::Kind::Boxes, amount, ResolveLootboxId());
}

const Sprite* PrimaryLootboxPrize::GetIcon() const {
    return std::ranges::count(SupportedIds(), lootboxId) > 0 ? PrizeShows::BoxIcon(ResolveLootboxId()) : nullptr;
}

std::string PrimaryLootboxPrize::GetAmountText() const { return ShortNumber(amount); }

}   // namespace MissionsV2
