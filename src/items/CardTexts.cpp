/*
 * Writes what a card does as text for the player, with values that depend on its level.
 * GetCardEffectStrings() makes the short lines of a card's panel, GetCardEffectText() a heading
 * with a value. Both ask getManagerEffectType() for the kind of card, take its table and term from
 * ValueOf(), and read the table at the owned level. showChange asks for a look at the next level,
 * which prestige cards and missions treat in their own way. The results contain tags for colour
 * and bold type, so they need a text field that understands them.
 */
#include "items/CardTexts.h"

#include "core/BySimulation.h"
#include "core/GameScene.h"
#include "core/SimulationTraits.h"
#include "engine/base/Log.h"
#include "items/CardTables.h"
#include "items/ItemCards.h"
#include "items/ItemLiterals.h"
#include "text/LocalizedUiText.h"
#include "text/TextEdits.h"

namespace game {

using enum EffectMetaType;
using LocalizedUiText::Format;
using LocalizedUiText::Get;
using Utility::Highlighted;

namespace {

// The colours of the values at a card's next level, and of a card that the player doesn't have.
constexpr const char* NEXT = "#3bc6e3";
constexpr const char* GREY = "#525252";

std::string Number(float value) { return FormatNumber(value, "0.####"); }
// Takes a share and returns the bare number: 0.4 becomes 40, without a percent sign.
std::string Percent(float value) { return FormatNumber(value * 100, "0.##"); }

// What a card multiplies: the factor for each level, and the term that names it.
struct CardValue {
    // Both are null for a kind without a row, so the table may be read unchecked only for kinds
    // that both maps have.
    const CardTable* table = nullptr;
    const char* term = nullptr;
};

using CardValues = std::map<EffectMetaType, CardValue>;
// The pointers lead to constants, so they stay valid. DISPATCH_DISCOUNT and ZERO_BANK have no row,
// as their texts use no table.
const CardValues OF_DINOSAURS = {
    {STANDARD, {&ManagerSpeedMultiplier, "times_speed"}},
    {PAYOUT, {&ManagerPayoutMultiplier, "times_payout"}},
    {PAYOUT_EPIC, {&ManagerPayoutMultiplierEpic, "times_payout"}},
    {SPEED_EPIC, {&ManagerSpeedMultiplierEpic, "times_speed"}},
    {DISCOUNT_EPIC, {&DiscountMultiplierEpic, "times_discount"}},
    {CLICK_RARE, {&ClickMultiplierRare, "more_from_fossil_taps"}},
    {DINO_PRESTIGE, {&PrestigeDinoMuliplier, "times_payout"}},
    {PAYOUT_RARE, {&PayoutMultiplierRare, "times_payout"}},
    {SPEED_RARE, {&SpeedMultiplierRare, "times_speed"}},
    {DISCOUNT_RARE, {&DiscountMultiplierRare, "times_discount"}},
};
// Has the same kinds as the map above, which lets the code below read a table in either simulation
// once it knows the kind. The numbers differ: a SPEED_EPIC card at level 3 gives 2.5 with
// dinosaurs and 8 here. DINO_PRESTIGE raises speed here, not payout.
const CardValues OF_BEYOND = {
    {STANDARD, {&ManagerSpeedMultiplierBeyond, "times_speed"}},
    {PAYOUT, {&ManagerPayoutMultiplierBeyond, "times_payout"}},
    {PAYOUT_EPIC, {&ManagerPayoutMultiplierEpicBeyond, "times_payout"}},
    {SPEED_EPIC, {&ManagerSpeedMultiplierEpicBeyond, "times_speed"}},
    {DISCOUNT_EPIC, {&DiscountMultiplierEpicBeyond, "times_discount"}},
    {CLICK_RARE, {&ClickMultiplierRareBeyond, "more_from_dust_taps"}},
    {DINO_PRESTIGE, {&PrestigeBeyondSpeed, "times_speed"}},
    {PAYOUT_RARE, {&PayoutMultiplierRareBeyond, "times_payout"}},
    {SPEED_RARE, {&SpeedMultiplierRare, "times_speed"}},
    {DISCOUNT_RARE, {&DiscountMultiplierRare, "times_discount"}},
};

CardValue ValueOf(EffectMetaType kind) {
    constexpr BySimulation<const CardValues*> VALUES{.main = &OF_DINOSAURS, .beyond = &OF_BEYOND};
    // A missing kind is a normal result, not an error: the caller gets an empty CardValue and
    // decides what to do.
    auto found = (*VALUES)->find(kind);
    return found == (*VALUES)->end() ? CardValue{} : found->second;
}

// --- The short lines of a card's own panel

std::string Colored(std::string_view color, std::string_view text) {
    return fmt::format("<color={}>{}</color>", color, text);
}
std::string Change(std::string_view now, std::string_view next) {
    // Just the next value is coloured; the current one keeps the colour of the text around it.
    return fmt::format("{} <sprite=7> {}", now, Colored(NEXT, next));
}

std::string Line(std::string_view value, const char* term) { return "<b>" + Format(term, value) + "</b>"; }
std::string ColoredLine(const char* color, std::string_view value, const char* term) {
    return "<b>" + Colored(color, Format(term, value)) + "</b>";
}

// A card that the player doesn't have shows what its first level brings, in grey unless it is about to be bought.
template <class Write>
std::string LevelLine(const CardTable& table, const char* term, int level, bool showChange, Write write) {
    // At level 0 this reads table[1], which is 2 for a PAYOUT card. Level 0 itself would show a
    // factor of 1, which tells the player nothing.
    if (level < 1) return ColoredLine(showChange ? NEXT : GREY, write(table[level + 1]), term);
    // At the highest level there is nothing to change to, so the current value stands alone,
    // although the table has one more entry. A doubling table at level 3 shows 8 and 16 with
    // showChange, and 8 without.
    bool hasNext = showChange && level < Constants::MAX_CARD_RANK;
    return Line(hasNext ? Change(write(table[level]), write(table[level + 1])) : write(table[level]), term);
}

std::string Times(float value) { return TimesText(Number(value)); }
// For tables of shares that are added, such as the one for CLICK_RARE: 0.4 is written as +40
// percent. Times() is for tables of factors.
std::string Plus(float value) { return InPercent("+" + Percent(value)); }

std::vector<std::string> AutomationLines(const CardValue& value, int level, bool showChange) {
    std::string automates = Get("d_auto1");
    if (level < 1) {
        // The speed is left out here, since the first level would show a factor of 1.
        return {showChange ? "<b>" + Colored(NEXT, automates) + "</b>" : Colored(GREY, automates)};
    }
    // At its first level the card starts the bar by itself, but makes it no faster.
    if (level == 1 && !showChange) return {automates};
    // With showChange, level 1 shows a step from 1 to 2, because the speed table starts to double
    // at level 2.
    return {automates, LevelLine(*value.table, value.term, level, showChange, Times)};
}

// --- The sentence of a tooltip or a store row

// The value part of the sentence. It ends with a line break, which the texts around it rely on.
std::string Value(float now, float next, bool showChange, const char* term = nullptr) {
    // `next` is ignored unless showChange is set, so a caller may then pass 0. Without a term the
    // bare value is shown, for headings that already say what is multiplied.
    std::string value = showChange ? Change(Times(now), Times(next)) : Times(now);
    return "<b>" + (term ? Format(term, value) : value) + "\n</b>";
}

std::string TargetName(const ItemInfo& card) {
    // The id of the first effect names the item that the card acts on. The test for empty effects
    // has to come before effects[0] is read.
    return card.effects.empty() ? "" : Highlighted(ItemInfo::FindItem(card.effects[0].id).DisplayName());
}

// Names the half of the Beyond that the card acts on: all celestial bodies, or all that think.
std::string HalfOfTheBeyond(const ItemInfo& card) {
    return Highlighted(
        Get(card.ContainsMetaTag(MetaTag::BEYOND_SENTIENCE) ? "stype_interstellar" : "stype_celestial_body"));
}

std::string TapText(const ItemInfo& card, bool showChange) {
    // Without cards in play the text is about idle income, whatever the card's level.
    if (!RunningTraits().hasCards) return " " + Get("w_idle_income");
    // Needs no null check, because both maps have a row for CLICK_RARE.
    const CardTable& table = *ValueOf(CLICK_RARE).table;
    std::string taps = "<b>" + Colored(Constants::COLOR_TAP_NAME, Get(RunningTraits().cards.taps)) + "</b>";
    int level = card.OwnedInt();
    if (level < 1) return Format("card_taps_gain", taps);
    // At level 3 the share is 1.2, written as +120 percent, and the next one is 1.6. At the
    // highest level this reads the table's extra entry, so a change is shown even there.
    std::string share = showChange ? Change(Plus(table[level]), Plus(table[level + 1])) : Plus(table[level]);
    return Format("card_taps_gain_share", taps, "<b>" + share + "</b>");
}

std::string RarePayoutText(const ItemInfo& card, bool showChange) {
    if (!RunningTraits().hasCards) return "";
    if (!GameScene::IsBeyond()) {
        // With dinosaurs the heading names the card itself; the Beyond names the kind of bodies
        // through RareTargetName().
        std::string text = Format("d_incPay", Highlighted(card.DisplayName())) + "\n";
        int level = card.OwnedInt();
        return level < 1 ? text
                         : text + Value(PayoutMultiplierRare[level], PayoutMultiplierRare[level + 1], showChange,
                                        "times_payout");
    }
    // Both tables hold the same doubling values, so the choice makes no difference to the text
    // until one of them is edited.
    const CardTable& table =
        card.type == "s_solar_winds"_id ? PayoutMultiplierRareBeyondStar : PayoutMultiplierRareBeyond;
    int level = card.OwnedInt();
    // The text of a space probe that isn't owned tells what the first one brings.
    constexpr std::array SPACE_PROBES = {"s_webb"_id,      "s_pioneer"_id,   "s_tea"_id,
                                         "s_voyager_1"_id, "s_voyager_2"_id, "s_iss"_id};
    // Raising the level from 0 to 1 makes the text read 2 instead of 1. With showChange the level
    // stays, as the next value is shown anyway.
    if (!showChange && level < 1 && std::ranges::count(SPACE_PROBES, card.type) > 0) ++level;
    // Unlike the text for dinosaurs, this one has a value at level 0, too: 1 alone, or 1 and 2
    // with showChange.
    return Format("d_incPay", Highlighted(RareTargetName(card))) + "\n" +
           Value(table[level], table[level + 1], showChange, "times_payout");
}

}   // namespace

std::string RareTargetName(const ItemInfo& card) {
    // Built once, at the first call. It covers the ids in RARE_CARDS and STORE_TROPHIES of
    // BeyondCards.cpp. An id added there needs a row here as well, or the text names the card
    // instead of the bodies it helps. Ids may share a term, as "s_iss" and "s_natural_satellites"
    // do.
    static const std::map<std::string_view, const char*> TERMS = {
        {"s_exoplanet_rare_payout"_id, "stype_exoplanet"},
        {"s_galaxy_rare_payout"_id, "stype_galaxy"},
        {"s_milkyway_rare_payout"_id, "s_milky_way"},
        {"s_heavy_elements"_id, "stype_ice_planet"},
        {"s_late_stage_rare_payout"_id, "stype_late_stage"},
        {"s_spherical_shell"_id, "stype_oort"},
        {"s_superstructure_rare_payout"_id, "stype_superstructure"},
        {"s_nebula_rare_payout"_id, "stype_nebula"},
        {"s_solar_winds"_id, "stype_star"},
        {"s_failed_stars"_id, "stype_gas_planet"},
        {"s_main_sequence_rare_payout"_id, "stype_main_sequence"},
        {"s_comets"_id, "stype_spacerock2"},
        {"s_webb"_id, "stype_solid_planet"},
        {"s_natural_satellites"_id, "stype_moon"},
        {"s_iss"_id, "stype_moon"},
        {"s_tea"_id, "stype_spacerock1"},
        {"s_quantum_rare_payout"_id, "stype_quantum"},
        {"s_hydrostatic_equilibrium"_id, "stype_dwarf_planet"},
        {"s_voyager_1"_id, "stype_oort"},
        {"s_voyager_2"_id, "stype_ice_planet"},
        {"s_solid_surface"_id, "stype_solid_planet"},
        {"s_pioneer"_id, "stype_gas_planet"},
        {"s_asteroids"_id, "stype_spacerock1"},
    };
    auto found = TERMS.find(card.type);
    return found == TERMS.end() ? card.DisplayName() : Get(found->second);
}

std::string GetCardEffectText(const ItemInfo& card, bool showChange, bool compact) {
    EffectMetaType kind = getManagerEffectType(card);
    // The table is null for a kind without a row. The cases that read it have rows in both maps;
    // ZERO_BANK and the default don't touch it.
    auto [table, term] = ValueOf(kind);
    int level = card.OwnedInt();
    // Governs the gap between heading and value, not the line break that Value() puts at the end.
    // PAYOUT, CLICK_RARE and PAYOUT_RARE don't use it.
    std::string separator = compact ? " " : "\n";
    bool isBeyond = GameScene::IsBeyond();

    // The heading alone until the player owns a card; then the value, too. `named` is a term for a value that the
    // heading doesn't explain.
    auto sentence = [&](const std::string& heading, const char* named = nullptr) {
        // level + 1 is within the table even at the highest level, thanks to its extra entry.
        return level < 1 ? heading
                         : heading + separator + Value((*table)[level], (*table)[level + 1], showChange, named);
    };

    switch (kind) {
        case STANDARD: {
            // At its first level the card only starts the bar by itself.
            bool isFaster = level >= 1 && (*table)[level] > 1;
            std::string heading =
                Format(isFaster ? "effect_automate_speed_target" : "effect_automate_target", TargetName(card));
            // At level 1 the factor is 1, so the value is left out. With showChange it appears as
            // a step from 1 to 2, still under the heading that speaks of starting the bar alone.
            if (level < 1 || (!isFaster && !showChange)) return heading;
            return heading + (compact ? " " : " \n") + Value((*table)[level], (*table)[level + 1], showChange, term);
        }
        case PAYOUT: {
            // The line break belongs to the heading, so it is there even without a value, and in
            // compact texts.
            std::string heading = Format("d_incPay", TargetName(card)) + "\n";
            return level < 1 ? heading : heading + Value((*table)[level], (*table)[level + 1], showChange, term);
        }
        case PAYOUT_EPIC:
            // In the Beyond the value carries its term; with dinosaurs it stands bare after the
            // heading. The next two cases follow the same pattern.
            return isBeyond ? sentence(Format("s_epic_payout_effect_2", HalfOfTheBeyond(card)), term)
                            : sentence(Get("d_incPay2") + " ");
        case SPEED_EPIC:
            return isBeyond ? sentence(Format("s_epic_speed_effect_2", HalfOfTheBeyond(card)), term)
                            : sentence(Get("d_incSpeed"));
        case DISCOUNT_EPIC:
            return isBeyond ? sentence(Format("s_dispatch_explaination", HalfOfTheBeyond(card)), term)
                            : sentence(Get("d_incCost"));
        case DINO_PRESTIGE: {
            // The heading tells what the last prestige has brought.
            std::string heading =
                (isBeyond ? Format("s_inc_speed", Highlighted(Get("stype_celestial_body"))) : Get("d_incPay2")) + " ";
            if (level < 1) return heading;
            // With showChange the two values are those before and after the last prestige: at
            // level 2 these are 1.5 and 3 in the Beyond, 1.5 and 2 with dinosaurs. Without
            // showChange the 0 is never shown.
            return heading + separator +
                   (showChange ? Value((*table)[level - 1], (*table)[level], true) : Value((*table)[level], 0, false));
        }
        case CLICK_RARE: return TapText(card, showChange);
        case PAYOUT_RARE: return RarePayoutText(card, showChange);
        case SPEED_RARE: return sentence(Format("d_incSpeed2", Highlighted(card.DisplayName())));
        case DISCOUNT_RARE: return sentence(Format("d_incCost2", Highlighted(card.DisplayName())));
        case ZERO_BANK: return fmt::format("\n <color=red>{}</color>", Get("ui_zero_bank"));
        default:
            // DISPATCH_DISCOUNT ends here, too; its value is written by GetCardEffectStrings().
            // The caller gets an empty text, and the log names the card.
            engine::LogWarning("{} + not supported: the effect of {} has no text", engine::NameOf(kind), card.type);
            return "";
    }
}

std::vector<std::string> GetCardEffectStrings(const ItemInfo& card, bool showChange) {
    EffectMetaType kind = getManagerEffectType(card);
    CardValue value = ValueOf(kind);
    int level = card.OwnedInt();

    // Has to come before the check for a table: this kind has none and would be logged as not
    // supported. Its factor is the level plus 1, so level 3 shows 4. With showChange it shows just
    // the next one, 5.
    if (kind == DISPATCH_DISCOUNT) {
        std::string next = Times(float(level + 2));
        if (level < 1 || showChange) return {ColoredLine(showChange ? NEXT : GREY, next, "times_discount")};
        return {Line(Times(float(level + 1)), "times_discount")};
    }
    // The empty list leaves the panel without lines, and the log tells why.
    if (!value.table) {
        engine::LogWarning("{} not supported: the card of {} shows no value", engine::NameOf(kind), card.type);
        return {};
    }
    if (kind == STANDARD) return AutomationLines(value, level, showChange);
    // Only simulations that play with rare cards show how a card would change with its next level.
    bool isPlayed = RunningTraits().hasCards;
    // This also turns the line of a card that isn't owned from the colour of the next level to
    // grey.
    if ((kind == CLICK_RARE || kind == PAYOUT_RARE) && !isPlayed) showChange = false;
    // The table holds shares, so Times() would wrongly present 0.4 as a factor.
    if (kind == CLICK_RARE) return {LevelLine(*value.table, value.term, level, showChange, Plus)};
    // In the Beyond a prestige shows what it has brought, not what the next one will.
    if (kind == DINO_PRESTIGE && GameScene::IsBeyond() && showChange && level > 0) {
        if (level >= Constants::MAX_CARD_RANK) return {Line(Times((*value.table)[level - 1]), value.term)};
        // At level 2 this shows 1.5 and 3, the step already taken, where LevelLine() would show 3
        // and 6.
        return {Line(Change(Times((*value.table)[level - 1]), Times((*value.table)[level])), value.term)};
    }
    // A prestige card of the Beyond gets here at level 0, where it shows the 1.5 of its first
    // level, or when showChange is off.
    return {LevelLine(*value.table, value.term, level, showChange, Times)};
}

}   // namespace game
