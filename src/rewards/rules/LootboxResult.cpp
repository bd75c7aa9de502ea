#include "rewards/rules/LootboxResult.h"

#include "items/ItemCards.h"
#include "items/ItemLiterals.h"

namespace game {

namespace {

void Merge(std::vector<CardAward>& awards, const std::vector<CardAward>& more) {
    for (const CardAward& award : more) {
        auto same = std::ranges::find(awards, award.info.Get(), [](const CardAward& each) { return each.info.Get(); });
        if (same == awards.end()) awards.push_back(award);
        else same->quantity += award.quantity;
    }
}

}   // namespace

bool CardAward::IsFragments() const { return info->type == "stat_constellation_currency"_id; }

bool CardAward::IsNewDiscovery() const { return !IsFragments() && copiesBefore == 0 && CardLevel(*info) == 0; }

CardAward Credited(CardAward award) {
    if (award.IsFragments()) {
        award.info->ModifyOwned(award.quantity);
    } else {
        award.copiesBefore = CardCopies(*award.info);
        award.info->progress = award.copiesBefore + award.quantity;
    }
    return award;
}

void LootboxResult::Add(const LootboxResult& other) {
    Cry total;
    for (const Cry& amount : currencies) total += amount;
    for (const Cry& amount : other.currencies) total += amount;
    currencies.clear();
    for (Cry::FieldSelector slot : Cry::FIELDS)
        if (total.GetField(slot) > 0) currencies.emplace_back().SetField(slot, total.GetField(slot));

    Merge(cards, other.cards);
    Merge(fragments, other.fragments);
}

}   // namespace game
