#include "rewards/rules/Grants.h"

#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "items/ItemLiterals.h"
#include "online/rules/telemetry/Analytics.h"
#include "save/SaveSystem.h"
#include "save/SharkProgression.h"

namespace game {

namespace {

void Credit(const Grant& grant) {
    using enum Grant::Kind;
    switch (grant.kind) {
        case Bank: return Calculator::GivePayment(grant.amount);
        case Logits: return "stat_durire"_item->ModifyOwned(grant.count);
        case LevelPoints: return "stat_bonus_level_points"_item->ModifyOwned(grant.count);
        case Shards: return "stat_singularity_shard"_item->ModifyOwned(grant.count);
        case EventScore: return "stat_event_leaderboard_currency"_item->ModifyOwned(grant.count);
        case Mutagen: return "stat_stored_muta"_item->ModifyOwned(grant.count);
        case DarkMatter: return "stat_stored_dark"_item->ModifyOwned(grant.count);
        case Boxes: return ItemInfo::ModifyOwned("stat_event_leaderboard_" + grant.box, grant.count);
    }
}

void Report(const Grant& grant) {
    auto earned = [&](CurrencyType currency, double amount, double total) {
        if (grant.reason == Grant::Reason::Mission)
            Analytics::LogEarnVirtualCurrency(currency, amount, total, "Mission Reward");
    };
    auto stored = [&](CurrencyType currency, const ItemInfo& stock, void (*setTotal)(double)) {
        setTotal(stock.owned());
        earned(currency, grant.count, stock.owned());
    };
    if (grant.kind == Grant::Kind::Logits)
        stored(CurrencyType::LOGIT, *"stat_durire"_item, Analytics::SetLogitsUserProp);
    if (grant.kind == Grant::Kind::Mutagen)
        stored(CurrencyType::DINO, *"stat_stored_muta"_item, Analytics::SetMutagenUserProp);
    if (grant.kind == Grant::Kind::DarkMatter)
        stored(CurrencyType::SCI, *"stat_stored_dark"_item, Analytics::SetDarkMatterUserProp);
    if (grant.amount.e > 0) earned(CurrencyType::SCI, grant.amount.e, Calculator::bank().e - grant.amount.e);
}

}   // namespace

void Grants::Give(const Grant& grant) {
    Credit(grant);
    Report(grant);
    SaveSystem::QueueSaveAtEndOfFrame();
    OnGranted.Raise(grant);
}

void Grants::GiveRewardOfTime(double mins, int explosionAmt, engine::Duration spawnDuration,
                              engine::Duration arcDuration, Grant::Origin origin) {
    Give({.amount = Calculator::CalculateAddedIncome(mins * 60),
          .reason = Grant::Reason::TimeSkipped,
          .origin = origin,
          .burst = {explosionAmt, spawnDuration, arcDuration}});
}

void Grants::GiveMoney(const Cry& money) { Give({.amount = money, .reason = Grant::Reason::Unseen}); }

static void GiveOrKeep(Grant::Kind kept, bool isThere, double amount) {
    Grants::Give({.kind = isThere ? Grant::Kind::Bank : kept,
                  .amount = Cry::MakeE(isThere ? amount : 0),
                  .count = amount,
                  .reason = Grant::Reason::Unseen});
}

void Grants::GiveDarkmatter(double amount) { GiveOrKeep(Grant::Kind::DarkMatter, GameScene::IsBeyond(), amount); }
void Grants::GiveScience(double amount) { GiveOrKeep(Grant::Kind::Mutagen, GameScene::IsDinosaurSim(), amount); }

void Grants::GiveDawinCube(int numGive, Grant::Origin origin) {
    Give({.amount = Cry::MakeC(numGive), .origin = origin});
}

void Grants::GiveLogit(int numGive, Grant::Origin origin) {
    Give({.kind = Grant::Kind::Logits, .count = double(numGive), .origin = origin});
}

void Grants::GiveGoldGeode(int numGive, Grant::Origin origin) {
    Give({.kind = Grant::Kind::Boxes, .count = double(numGive), .box = "gold", .origin = origin});
}

void Grants::GiveMidStar(int numGive, Grant::Origin origin) {
    Give({.kind = Grant::Kind::Boxes, .count = double(numGive), .box = ResolveBoxId("yellow_dwarf"), .origin = origin});
}

void Grants::GiveMutagen(int numGive, Grant::Origin origin) {
    Give({.kind = Grant::Kind::Mutagen, .count = double(numGive), .origin = origin});
}

void Grants::GiveDarkMatter(int numGive, Grant::Origin origin) {
    Give({.kind = Grant::Kind::DarkMatter, .count = double(numGive), .origin = origin});
}

void Grants::GiveIncomeBoost(double hours) {
    OnIncomeBoost.Raise(engine::Duration::Seconds(hours * 3600));
    SaveSystem::QueueSaveAtEndOfFrame();
}

void Grants::InstantTimeFlux() {
    OnFreeTimeFlux.Raise();
    SaveSystem::QueueSaveAtEndOfFrame();
}

void Grants::GiveShark() {
    "item_shark"_item->SetOwned(1);
    for (size_t i = 0; i < SharkProgression::SharkItemIds.size(); ++i) {
        ItemInfo& shark = ItemInfo::FindItem(SharkProgression::SharkItemIds[i]);
        if (shark.OwnsAnyAmountOf()) continue;
        shark.SetOwned(1);
        ItemInfo::FindItem(SharkProgression::SharkUnlockMarkerIds[i]).SetOwned(1);
        Calculator::SetRateCache();
        SaveSystem::QueueSaveAtEndOfFrame();
        return OnShark.Raise(&shark);
    }
    GiveDawinCube(VARADODIZ_FOR_A_SHARK);
    OnShark.Raise(nullptr);
}

std::string Grants::ResolveBoxId(std::string_view box) {
    constexpr int RANK_OF_THE_SECOND_SERIES = 19;
    bool hasSecondSeries = box == "yellow_dwarf" || box == "blue_giant";
    bool isLate = hasSecondSeries && "stat_beyond_rank"_item->owned() >= RANK_OF_THE_SECOND_SERIES;
    return (isLate ? "s2_" : "") + std::string(box);
}

}   // namespace game
