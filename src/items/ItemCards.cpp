/*
 * Sorts cards by the types of their effects and finds which progress bars they act on. The effect
 * types decide whether a card counts as common, rare, epic or prestige; ActsOn turns that into a
 * rule from CARD_REACH, which differs by simulation, and GetAllManagers applies ActsOn to the
 * whole registry. Levels and copies are read from the owned count and the progress of the card's
 * record, and nothing here changes them. GetProgBarDisplayInfo doesn't go through the cards at
 * all, but takes the multipliers that the bar works out itself.
 */
#include "items/ItemCards.h"

#include "core/BySimulation.h"
#include "core/Constants.h"
#include "economy/Calculator.h"
#include "engine/base/Log.h"
#include "items/BeyondCards.h"
#include "items/ItemLiterals.h"
#include "text/LocalizedUiText.h"
#include "text/ReadableNumbers.h"

#include <numeric>

namespace game {

using enum EffectMetaType;
using enum MetaTag;
using LocalizedUiText::Format;
using LocalizedUiText::Get;

namespace {

constexpr std::array COMMON_EFFECTS = {STANDARD, PAYOUT};
constexpr std::array RARE_EFFECTS = {CLICK_RARE, PAYOUT_RARE, SPEED_RARE, DISCOUNT_RARE};
constexpr std::array EPIC_EFFECTS = {PAYOUT_EPIC, SPEED_EPIC, DISCOUNT_EPIC};

bool IsOneOf(EffectMetaType type, const auto& types) { return std::ranges::count(types, type) > 0; }
bool HasOneOf(const ItemInfo& card, const auto& types) {
    return std::ranges::any_of(card.effects, [&](const Effect& effect) { return IsOneOf(effect.type, types); });
}

// Each trait of dinosaurs has a card.
bool IsTraitCardFor(const ItemInfo& card, const ItemInfo& dinosaur) {
    static const std::map<std::string_view, MetaTag> TRAITS = {
        {"d_aquatic"_id, DINO_AQUATIC},     {"d_bipedal"_id, DINO_BIPEDAL},
        {"d_carnivore"_id, DINO_CARNIVORE}, {"d_cretaceous"_id, DINO_CRETACEOUS},
        {"d_flight"_id, DINO_FLIGHT},       {"d_herbivore"_id, DINO_HERBIVORE},
        {"d_jurassic"_id, DINO_JURASSIC},   {"d_quadrupedal"_id, DINO_QUADRUPEDAL},
        {"d_triassic"_id, DINO_TRIASSIC},
    };
    // A rare card that isn't in the table has no trait, so it acts on no dinosaur through this
    // rule.
    auto trait = TRAITS.find(card.type);
    return trait != TRAITS.end() && dinosaur.ContainsMetaTag(trait->second);
}

// Whether the card is one of those that act on half of the Beyond.
bool IsWideCardFor(const ItemInfo& card, const ItemInfo& bar) {
    // Cards are recognised by address, not by id, so the card passed in must be the very record
    // that bar.Cards() points to; a copy of it would never match.
    const BeyondCards& cards = bar.Cards();
    return &card == cards.epicSpeedCard || &card == cards.epicPayoutCard || &card == cards.epicDiscountCardCelestial ||
           &card == cards.epicDiscountCardInterstellar || &card == cards.prestigeCard ||
           &card == cards.premiumBeyondBundleCard1;
}

// How far rare and epic cards reach in one simulation. Both rules have the same type, so swapping
// the two members would silently swap the rules that CARD_REACH lists by position.
struct CardReach {
    using Rule = bool (*)(const ItemInfo& card, const ItemInfo& bar);
    // The defaults hold where CARD_REACH names no other rule: an epic card acts on every bar, a
    // rare one on none. The dinosaurs replace only the rare rule, so their epic cards keep this
    // default.
    Rule isEpicFor = [](const ItemInfo&, const ItemInfo&) { return true; };
    Rule isRareFor = [](const ItemInfo&, const ItemInfo&) { return false; };
};
constexpr BySimulation<CardReach> CARD_REACH{.dinosaurs = {.isRareFor = IsTraitCardFor},
                                             .beyond = {IsWideCardFor, BeyondCards::IsRareCardFor}};

}   // namespace

EffectMetaType getManagerEffectType(const ItemInfo& card) { return card.effects.empty() ? NONE : card.effects[0].type; }

bool IsRare(const ItemInfo& card) { return IsOneOf(getManagerEffectType(card), RARE_EFFECTS); }
bool IsEpic(const ItemInfo& card) {
    // Prestige is tested apart because EPIC_EFFECTS leaves it out. Adding it to that list would
    // also change IsEpicCardMetatype.
    EffectMetaType type = getManagerEffectType(card);
    return type == DINO_PRESTIGE || IsOneOf(type, EPIC_EFFECTS);
}

bool IsCommonCardMetatype(const ItemInfo& card) { return HasOneOf(card, COMMON_EFFECTS); }
bool IsRareCardMetatype(const ItemInfo& card) { return HasOneOf(card, RARE_EFFECTS); }
bool IsEpicCardMetatype(const ItemInfo& card) { return HasOneOf(card, EPIC_EFFECTS); }
bool IsPrestigeMetatype(const ItemInfo& card) { return card.ContainsEffect(DINO_PRESTIGE); }

std::optional<int> SignOf(const ItemInfo& card) {
    static const std::map<std::string_view, int> SIGNS = {
        {"d_feathers"_id, 12},      {"d_hollow_bones"_id, 12}, {"d_herd_behavior"_id, 12}, {"d_ammonoidea"_id, 9},
        {"d_triassic"_id, 16},      {"d_jurassic"_id, 17},     {"d_cretaceous"_id, 18},    {"d_herbivore"_id, 20},
        {"d_carnivore"_id, 21},     {"d_bipedal"_id, 22},      {"d_quadrupedal"_id, 23},   {"d_aquatic"_id, 24},
        {"d_flight"_id, 25},        {"s_ecliptic"_id, 32},     {"s_epic_speed"_id, 40},    {"s_epic_payout"_id, 40},
        {"s_epic_discount"_id, 40}, {"s_epic_speed_2"_id, 35}, {"s_epic_payout_2"_id, 35}, {"s_epic_discount_2"_id, 35},
    };
    auto sign = SIGNS.find(card.type);
    return sign == SIGNS.end() ? std::nullopt : std::optional(sign->second);
}

std::string NameWithSign(const ItemInfo& item) {
    // The epic cards in SIGNS have numbers too, but get no picture here. A rare "d_aquatic"
    // becomes "<sprite=24> " and its name.
    std::optional<int> sign = IsRare(item) && getManagerEffectType(item) != CLICK_RARE ? SignOf(item) : std::nullopt;
    return sign ? fmt::format("<sprite={}> {}", *sign, item.DisplayName()) : item.DisplayName();
}

// The clamp keeps the level usable as an index of cardsNeeded: -1 counts as 0, and anything above
// the highest rank as that rank.
int CardLevel(const ItemInfo& card) { return std::clamp(card.OwnedInt(), 0, Constants::MAX_CARD_RANK); }
// Fractions are cut off, so 3.7 gives 3 and 0.5 gives 0. The cap of 1e9 keeps the conversion to
// int in range.
int CardCopies(const ItemInfo& card) { return card.progress >= 1 ? int(std::min(card.progress, 1e9)) : 0; }
// At the highest rank this still reads an entry, the one with the index MAX_CARD_RANK, so the
// table must reach that far.
int CopiesNeeded(const ItemInfo& card) { return Calculator::cardsNeeded[size_t(CardLevel(card))]; }
bool IsDiscovered(const ItemInfo& card) { return CardCopies(card) > 0 || CardLevel(card) > 0; }

bool IsReadyToRankUp(const ItemInfo& card) {
    // Takes the raw count instead of CardLevel, which would turn a negative count into level 0 and
    // let a card that can't be collected yet rank up. The range is tested before the count is used
    // as an index.
    int level = card.OwnedInt();
    return level >= 0 && level < Constants::MAX_CARD_RANK && card.progress >= Calculator::cardsNeeded[size_t(level)];
}

double GetTotalCards(const ItemInfo& card) {
    if (card.OwnedInt() < 0) return 0;   // nobody can collect it yet
    auto needed = Calculator::cardsNeeded.begin();
    // Adds the price of each level already climbed to the progress. At level 2 with a progress of
    // 3, that is cardsNeeded[0] + cardsNeeded[1] + 3.
    return std::accumulate(needed, needed + CardLevel(card), card.progress);
}

bool HasRequiredPrestige(const ItemInfo& card) {
    return std::ranges::any_of(card.required,
                               [](const Req& req) { return req.id == "stat_dino_prestige"_id && req.OpensLock(); });
}

std::optional<MetaTag> GetSeries(const ItemInfo& item) {
    constexpr std::array FIRST = {BEYOND_SERIES_1,  BEYOND_CELESTIAL, BEYOND_STAR,  BEYOND_SOLID,
                                  BEYOND_ASTEROIDS, BEYOND_MOON,      BEYOND_COMET, BEYOND_GAS,
                                  BEYOND_ICE,       BEYOND_OORT,      BEYOND_PLANET};
    for (MetaTag tag : item.tags) {
        if (std::ranges::count(FIRST, tag) > 0) return BEYOND_SERIES_1;
        // The range test relies on the order of the enum: a tag inserted between these two belongs
        // to the second series, unless FIRST lists it.
        if (tag == BEYOND_SENTIENCE || (tag >= BEYOND_MAIN_SEQUENCE && tag <= BEYOND_TERMINUS)) return BEYOND_SERIES_2;
    }
    return std::nullopt;
}

ItemInfo& GetAffectedItem(const ItemInfo& card) {
    return ItemInfo::FindItem(card.effects.empty() ? "" : card.effects[0].id);
}

bool IsGeneratorPurchased(const ItemInfo& manager) {
    if (manager.nodeType != NodeType::MANAGER) {
        engine::LogWarning("IsGeneratorPurchased() shouldn't be called on non-managers");
        return false;
    }
    // Without this test a manager with no effects would count as purchased, since all_of is true
    // for an empty list.
    if (manager.effects.empty()) {
        engine::LogWarning("{} doesn't affect any generators", manager.type);
        return false;
    }
    return std::ranges::all_of(manager.effects,
                               [](const Effect& effect) { return ItemInfo::FindItem(effect.id).owned() >= 1; });
}

bool ActsOn(const ItemInfo& card, const ItemInfo& bar) {
    // The order matters for cards with mixed effects: one with both an epic and a rare effect
    // follows the epic rule. What is neither epic, prestige nor rare acts only on the target of
    // its first effect.
    if (IsEpicCardMetatype(card) || IsPrestigeMetatype(card)) return CARD_REACH->isEpicFor(card, bar);
    if (IsRareCardMetatype(card)) return CARD_REACH->isRareFor(card, bar);
    return !card.effects.empty() && card.effects[0].id == bar.type;
}

// Goes through the whole registry at each call. The pointers lead to the registry's own records,
// so the caller doesn't own them.
std::vector<ItemInfo*> GetAllManagers(const ItemInfo& bar) {
    std::vector<ItemInfo*> managers;
    for (auto& [id, card] : ItemInfo::items()) {
        if (ActsOn(*card, bar)) managers.push_back(card);
    }
    return managers;
}

std::vector<CardEffectDisplay> GetProgBarDisplayInfo(const ItemInfo& bar) {
    using enum CardEffectDisplay::Type;
    std::vector<CardEffectDisplay> lines;
    auto add = [&](CardEffectDisplay::Type type, BigNumber factor, const char* term) {
        // A factor of 1 or less changes nothing worth telling, so it gets no line.
        if (factor > 1) lines.push_back({type, Format(term, TimesText(MakeReadableNumber(factor, {.compact = true})))});
    };

    BigNumber speed = bar.CalAndReadIncomeMultiplier() * bar.CalEpicSpeedMultiplier() * bar.CalRareSpeedMultipler();
    // Any speed above 0 means that the bar runs by itself. A speed of exactly 1 therefore gives
    // this line, but no line for the speed.
    if (speed > 0) lines.push_back({Automate, Get("d_auto1")});
    add(Speed, speed, "times_speed");
    add(Payout, bar.PayoutMultiplier(), "times_payout");
    // A part below 1, such as 0, counts as 1 so that it can't wipe out the others: parts of 2, 0
    // and 1.5 give 2 * 1 * 1.5 = 3.
    double discount = 1;
    for (double part :
         {double(bar.CalculateEpicDiscount()), double(bar.CalculateRareDiscount()), bar.CalculateHistoricDiscount()})
        discount *= std::max(part, 1.0);
    add(Discount, discount, "times_discount");
    return lines;
}

}   // namespace game
