/*
 * Pays prizes into the bank or onto items and tells listeners about them. Most of the small
 * functions fill a Grant and hand it to Give, which credits, reports, queues a save and raises
 * OnGranted. Money, income boosts, time fluxes and sharks take their own ways, with events of
 * their own in place of OnGranted, or none.
 */
#include "rewards/rules/Grants.h"

#include "economy/Calculator.h"
#include "items/ItemLiterals.h"
#include "items/SharkProgression.h"
#include "online/rules/telemetry/Analytics.h"
#include "save/SaveSystem.h"

namespace game {

using enum Reward::Kind;

namespace {

// A reward's own give function goes first. Without one, the amount is added to the reward's item,
// or, if it belongs in the bank, paid through a Cry in which just its slot is filled.
void Credit(const Grant& grant) {
    const Reward& reward = Reward::Of(grant.kind);
    if (reward.give) return reward.give(grant);
    if (!reward.GoesIntoBank()) return (*reward.item)->ModifyOwned(grant.amount.ToDouble());
    Cry payment;
    payment.SetField(reward.slot, grant.amount);
    Calculator::GivePayment(payment);
}

// Tells analytics what an occasion has paid, and for some currencies how much the player has in stock. Missions report
// their Varadodiz themselves.
void Report(const Grant& grant) {
    double amount = grant.amount.ToDouble();
    // A mission overrides the source that the grant names. With an empty source no earning is
    // logged, but stocked still passes on the new total.
    std::string source = grant.reason == Grant::Reason::Mission ? "Mission Reward" : grant.source;
    auto earned = [&](CurrencyType currency, double total) {
        if (!source.empty()) Analytics::LogEarnVirtualCurrency(currency, amount, total, source);
    };
    auto stocked = [&](CurrencyType currency, void (*setTotal)(double)) {
        double total = (*Reward::Of(grant.kind).item)->owned();
        setTotal(total);
        earned(currency, total);
    };
    if (Reward::Of(grant.kind).slot == Cry::FieldSelector::E && Reward::Of(grant.kind).GoesIntoBank())
        earned(CurrencyType::SCI, Calculator::bank().e - amount);
    else if (grant.kind == Varadodiz && grant.reason != Grant::Reason::Mission)
        earned(CurrencyType::PREMIUM, Calculator::bank().c);
    else if (grant.kind == Logits) stocked(CurrencyType::LOGIT, Analytics::SetLogitsUserProp);
    else if (grant.kind == Mutagen) stocked(CurrencyType::DINO, Analytics::SetMutagenUserProp);
    else if (grant.kind == DarkMatter) stocked(CurrencyType::SCI, Analytics::SetDarkMatterUserProp);
}

}   // namespace

std::string Grant::BoxId() const {
    // A given id is resolved too, so the series depends on the player's rank when this is called,
    // not when the grant was made.
    return Grants::ResolveBoxId(!id.empty() ? id : kind == Geode ? "gold" : "yellow_dwarf");
}

// Credit comes first because Report reads the totals after the payment. Listeners are called last
// and find the prize already credited.
void Grants::Give(const Grant& grant) {
    Credit(grant);
    Report(grant);
    SaveSystem::QueueSaveAtEndOfFrame();
    OnGranted.Raise(grant);
}

void Grants::GiveUnseen(Reward::Kind kind, BigNumber amount) {
    Give({.kind = kind, .amount = amount, .reason = Grant::Reason::Unseen});
}

void Grants::GiveRewardOfTime(double mins, int explosionAmt, engine::Duration spawnDuration,
                              engine::Duration arcDuration, Grant::Origin origin) {
    // The income is calculated once, so the listeners are told exactly the sum that was paid.
    Cry income = Calculator::CalculateAddedIncome(mins * 60);
    GiveMoney(income);
    OnTimeSkipped.Raise(income, {explosionAmt, spawnDuration, arcDuration, origin});
}

void Grants::GiveDawinCube(int numGive, Grant::Origin origin) {
    Give({.kind = Varadodiz, .amount = numGive, .origin = origin});
}
void Grants::GiveLogit(int numGive, Grant::Origin origin) {
    Give({.kind = Logits, .amount = numGive, .origin = origin});
}
void Grants::GiveGoldGeode(int numGive, Grant::Origin origin) {
    Give({.kind = Geode, .amount = numGive, .origin = origin});
}
void Grants::GiveMidStar(int numGive, Grant::Origin origin) {
    Give({.kind = Star, .amount = numGive, .origin = origin});
}
void Grants::GiveMutagen(int numGive, Grant::Origin origin) {
    Give({.kind = Mutagen, .amount = numGive, .origin = origin});
}
void Grants::GiveDarkMatter(int numGive, Grant::Origin origin) {
    Give({.kind = DarkMatter, .amount = numGive, .origin = origin});
}

void Grants::GiveMoney(const Cry& money) {
    Calculator::GivePayment(money);
    SaveSystem::QueueSaveAtEndOfFrame();
}
void Grants::GiveDarkmatter(double amount) { GiveUnseen(DarkMatter, amount); }
void Grants::GiveScience(double amount) { GiveUnseen(Mutagen, amount); }

// Credits nothing itself: the listeners receive the length, 1.5 hours as 5400 seconds, and the
// save is queued after they have run.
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
    // The first shark not yet owned is given, in the order of SharkItemIds. Its marker is found by
    // the same index, so the two lists must keep the same order and length.
    for (size_t i = 0; i < SharkProgression::SharkItemIds.size(); ++i) {
        ItemInfo& shark = ItemInfo::FindItem(SharkProgression::SharkItemIds[i]);
        if (shark.OwnsAnyAmountOf()) continue;
        shark.SetOwned(1);
        ItemInfo::FindItem(SharkProgression::SharkUnlockMarkerIds[i]).SetOwned(1);
        Calculator::SetRateCache();
        SaveSystem::QueueSaveAtEndOfFrame();
        return OnShark.Raise(&shark);
    }
    // Reached when the loop found no missing shark. Give queues the save here.
    GiveDawinCube(VARADODIZ_FOR_A_SHARK);
    OnShark.Raise(nullptr);
}

std::string Grants::ResolveBoxId(std::string_view box) {
    constexpr int RANK_OF_THE_SECOND_SERIES = 19;
    bool hasSecondSeries = box == "yellow_dwarf" || box == "blue_giant";
    // From rank 19 on, "yellow_dwarf" becomes "s2_yellow_dwarf". Other ids pass unchanged, also
    // those that already have the prefix, so resolving twice does no harm.
    bool isLate = hasSecondSeries && "stat_beyond_rank"_item->owned() >= RANK_OF_THE_SECOND_SERIES;
    return (isLate ? "s2_" : "") + std::string(box);
}

}   // namespace game
