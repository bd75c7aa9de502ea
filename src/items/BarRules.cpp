/*
 * Computes the factors for a bar's speed, payout and discounts from the cards and trophies that
 * act on it. Each simulation has its own set of functions, and Running() hands out the set for the
 * current one. For the cards of a single bar, the main simulation and the dinosaurs let the last
 * owned one count, while events multiply them; the Beyond reads cards already sorted per bar.
 * Nothing is stored here between calls, so a call works from what is owned at that moment.
 */
#include "items/BarRules.h"

#include "core/BySimulation.h"
#include "items/CardTables.h"
#include "items/ItemCaches.h"
#include "items/ItemLiterals.h"

namespace game {

using enum EffectMetaType;
using enum MetaTag;
using Payout = BarRules::Payout;

namespace {

// --- Everywhere but in the Beyond

// The product of what all owned cards of one kind give.
double OwnedProduct(EffectMetaType kind, const CardTable& table) {
    // Without an owned card the product stays 1 and changes nothing.
    double product = 1;
    for (auto [card, effect] : ItemInfoCacher::GetEffects(kind)) {
        if (card->OwnsAnyAmountOf()) product *= table[*card];
    }
    return product;
}

// Visits the cards in registry order, which callers that overwrite their result rely on: the last
// call wins.
template <class Call>
void ForEachOwnedCardOn(const ItemInfo& bar, EffectMetaType kind, Call call) {
    for (auto [card, effect] : ItemInfoCacher::GetEffectsOn(bar.type))
        if (effect->type == kind && card->OwnsAnyAmountOf()) call(*card, effect->production);
}

// Of the cards that act on this bar alone, the last in registry order counts.
BigNumber SpeedOfLastCard(const ItemInfo& bar) {
    // Stays 0 when no card is owned, so 0 means no card rather than a factor.
    double speed = 0;
    ForEachOwnedCardOn(bar, STANDARD, [&](const ItemInfo& card, double) { speed = ManagerSpeedMultiplier[card]; });
    return speed;
}

Payout PayoutOfLastCard(const ItemInfo& bar) {
    Payout payout{.epic = OwnedProduct(PAYOUT_EPIC, ManagerPayoutMultiplierEpic)};
    ForEachOwnedCardOn(bar, PAYOUT,
                       [&](const ItemInfo& card, double) { payout.common = ManagerPayoutMultiplier[card]; });
    return payout;
}

float SpeedOfEpicCards(const ItemInfo&) { return float(OwnedProduct(SPEED_EPIC, ManagerSpeedMultiplierEpic)); }

// --- Events, where each card counts

BigNumber SpeedOfResearch(const ItemInfo& bar) {
    double speed = 0;
    ForEachOwnedCardOn(bar, STANDARD, [&](const ItemInfo&, double factor) {
        // The first owned card starts from 1, so factors 2 and 3 give 6. A factor of 0 or less
        // counts as 1, which still lifts the speed from 0 to 1 and so tells an owned card from
        // none.
        speed = (speed == 0 ? 1 : speed) * (factor > 0 ? factor : 1);
    });
    return speed;
}

Payout PayoutOfResearch(const ItemInfo& bar) {
    Payout payout{.epic = OwnedProduct(PAYOUT_EPIC, ManagerPayoutMultiplierEpic)};
    // Shares are additions to 1: 0.5 and 1 multiply the common payout by 1.5 and 2, together 3.
    ForEachOwnedCardOn(bar, PAYOUT, [&](const ItemInfo&, double share) { payout.common *= share + 1; });
    return payout;
}

// --- The dinosaurs

double DinoPrestigePayout() {
    double payout = 1;
    for (auto [card, effect] : ItemInfoCacher::GetEffects(DINO_PRESTIGE)) {
        if (card->OwnsAnyAmountOf()) payout = PrestigeDinoMuliplier[*card];
    }
    return payout;
}

// The payout that the cards for meat eaters and plant eaters give. A dinosaur that eats both gets both, unless the card
// for plant eaters comes later in the registry: then it gets that one alone.
double DietPayout(const ItemInfo& bar) {
    bool isCarnivore = bar.ContainsMetaTag(DINO_CARNIVORE), isHerbivore = bar.ContainsMetaTag(DINO_HERBIVORE);
    double payout = 1;
    for (auto [card, effect] : ItemInfoCacher::GetEffects(PAYOUT_RARE)) {
        if (!card->OwnsAnyAmountOf()) continue;
        if (isCarnivore && card->type == "d_carnivore"_id) {
            // With 2 for d_carnivore and 3 for d_herbivore, an eater of both gets 2 * 3 = 6 here;
            // if d_herbivore is owned and comes later in the loop, it overwrites that with 3.
            payout = PayoutMultiplierRare[*card] * (isHerbivore ? PayoutMultiplierRare[*"d_herbivore"_item] : 1);
        } else if (isHerbivore && card->type == "d_herbivore"_id) {
            payout = PayoutMultiplierRare[*card];
        }
    }
    return payout;
}

Payout PayoutOfDinosaur(const ItemInfo& bar) {
    Payout payout = PayoutOfLastCard(bar);
    payout.prestige = DinoPrestigePayout();
    payout.rare = DietPayout(bar);
    return payout;
}

// The first matching tag decides, so an item tagged both bipedal and flying gets the bipedal
// factor alone. Whatever is not a progress bar keeps 1.
float RareSpeedOfDinosaur(const ItemInfo& item) {
    if (item.nodeType != NodeType::PROGRESS_BAR) return 1;
    if (item.ContainsMetaTag(DINO_BIPEDAL)) return SpeedMultiplierRare[*"d_bipedal"_item];
    if (item.ContainsMetaTag(DINO_QUADRUPEDAL)) return SpeedMultiplierRare[*"d_quadrupedal"_item];
    if (item.ContainsMetaTag(DINO_AQUATIC)) return SpeedMultiplierRare[*"d_aquatic"_item];
    if (item.ContainsMetaTag(DINO_FLIGHT)) return SpeedMultiplierRare[*"d_flight"_item];
    return 1;
}

float EpicDiscountOfDinosaur(const ItemInfo&) { return DiscountMultiplierEpic[*"d_feathers"_item]; }

// Unlike the rare speed, this does not look at the node type, so it also covers items that are not
// bars.
float RareDiscountOfDinosaur(const ItemInfo& item) {
    if (item.ContainsMetaTag(DINO_TRIASSIC)) return DiscountMultiplierRare[*"d_triassic"_item];
    if (item.ContainsMetaTag(DINO_JURASSIC)) return DiscountMultiplierRare[*"d_jurassic"_item];
    if (item.ContainsMetaTag(DINO_CRETACEOUS)) return DiscountMultiplierRare[*"d_cretaceous"_item];
    return 1;
}

// --- The Beyond

template <class Call>
void ForEachTrophyEffect(const ItemInfo& bar, Call call) {
    // effectIndex lists which effects of the trophy to apply, so one trophy can call back several
    // times.
    for (const auto& [trophy, effectIndex] : bar.Cards().epicTrophyInfos) {
        if (!trophy->OwnsAnyAmountOf()) continue;
        for (int index : effectIndex) call(trophy->effects[size_t(index)]);
    }
}

// Epic payouts of trophies go into this factor, not into Payout::epic. Their epic speed is passed
// over here and picked up by EpicSpeedOfBody().
double TrophyPayout(const ItemInfo& bar) {
    double payout = 1;
    ForEachTrophyEffect(bar, [&](const Effect& effect) {
        if (effect.type == PAYOUT_SCALED) payout *= bar.CalcPayoutScaled(effect);
        if (effect.type == PAYOUT_CURVE) payout *= bar.CalcPayoutCurved(effect);
        if (effect.type == PAYOUT_EPIC) payout *= effect.production;
    });
    return payout;
}

BigNumber SpeedOfBody(const ItemInfo& bar) {
    const ItemInfo* card = bar.Cards().commonSpeed;
    return card && card->OwnsAnyAmountOf() ? ManagerSpeedMultiplierBeyond[card] : 0;
}

float EpicSpeedOfBody(const ItemInfo& bar) {
    const BeyondCards& cards = bar.Cards();
    float speed = ManagerSpeedMultiplierEpicBeyond[cards.epicSpeedCard] * PrestigeBeyondSpeed[cards.prestigeCard] *
                  ManagerSpeedMultiplierEpicBeyond[cards.premiumBeyondBundleCard1] *
                  BeyondCards::SpeedOf(cards.epicConstellationInfos);
    ForEachTrophyEffect(bar, [&](const Effect& effect) {
        if (effect.type == SPEED_EPIC) speed *= float(effect.production);
    });
    return speed;
}

float RareSpeedOfBody(const ItemInfo& item) { return BeyondCards::SpeedOf(item.Cards().constellationInfos); }

Payout PayoutOfBody(const ItemInfo& bar) {
    const BeyondCards& cards = bar.Cards();
    // premiumBeyondBundleCard1 counts here and in EpicSpeedOfBody(), each time with another table.
    // prestige is left at its default; prestigeCard acts on the speed instead.
    return {
        .common = ManagerPayoutMultiplierBeyond[cards.commonPayout],
        .epic = double(ManagerPayoutMultiplierEpicBeyond[cards.epicPayoutCard]) *
                ManagerPayoutMultiplierEpicBeyond[cards.premiumBeyondBundleCard1],
        .rare = double(PayoutMultiplierRareBeyondStar[cards.rareCard]) * PayoutMultiplierRareBeyond[cards.logitRare],
        .rank = bar.GetRankPayoutMultiplier(),
        .trophies = TrophyPayout(bar)};
}

float EpicDiscountOfBody(const ItemInfo& item) {
    if (item.nodeType != NodeType::PROGRESS_BAR) return 1;
    const BeyondCards& cards = item.Cards();
    // Both cards multiply: 0.9 and 0.8 give 0.72.
    return DiscountMultiplierEpicBeyond[cards.epicDiscountCardCelestial] *
           DiscountMultiplierEpicBeyond[cards.epicDiscountCardInterstellar];
}

}   // namespace

// The reference stays valid, but it belongs to the simulation running at the time of the call, so
// ask again after a change. Fields that an entry leaves out, such as rareSpeed for main, keep the
// defaults of BarRules.
const BarRules& BarRules::Running() {
    static constexpr BySimulation<BarRules> RULES{
        .main = {.speed = SpeedOfLastCard, .epicSpeed = SpeedOfEpicCards, .payout = PayoutOfLastCard},
        .dinosaurs = {.speed = SpeedOfLastCard,
                      .epicSpeed = SpeedOfEpicCards,
                      .rareSpeed = RareSpeedOfDinosaur,
                      .payout = PayoutOfDinosaur,
                      .epicDiscount = EpicDiscountOfDinosaur,
                      .rareDiscount = RareDiscountOfDinosaur},
        .beyond = {.speed = SpeedOfBody,
                   .epicSpeed = EpicSpeedOfBody,
                   .rareSpeed = RareSpeedOfBody,
                   .payout = PayoutOfBody,
                   .epicDiscount = EpicDiscountOfBody},
        .event = {.speed = SpeedOfResearch, .epicSpeed = SpeedOfEpicCards, .payout = PayoutOfResearch},
    };
    return *RULES;
}

}   // namespace game
