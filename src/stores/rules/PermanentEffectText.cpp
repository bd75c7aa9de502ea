/*
 * Turns an effect into display text with the help of one table. Of() takes the first row that
 * matches the effect's type and, where the row names one, its id. The row's function formats the
 * production, its term fetches the localized words, and its sign ends up as a sprite tag or as a
 * picture's name. A row with an id therefore has to stand before a row of the same type that holds
 * for any id.
 */
#include "stores/rules/PermanentEffectText.h"

#include "text/CurrencyTexts.h"
#include "text/LocalizedTime.h"
#include "text/LocalizedUiText.h"

namespace game {

namespace {

using enum EffectMetaType;

// Halves go to the even digit.
double Rounded(double value, double scale) { return std::nearbyint(value * scale) / scale; }

// The production is a bonus on top of 1, and it is rounded before the 1 is added: 0.5 reads 1.50,
// and 0.125 becomes 0.12 and reads 1.12.
std::string Times(double p) { return TimesText(FormatNumber(Rounded(p, 100) + 1, "0.00")); }
// Cuts the fraction off instead of rounding, so 2.9 reads 2.
std::string Whole(double p) { return FormatNumber(std::trunc(p), "0"); }
// The pattern drops a decimal of zero: 2 reads +2, and 2.5 reads +2.5. PlusTenths keeps it and
// writes +2.0.
std::string Plus(double p) { return "+" + FormatNumber(Rounded(p, 10), "0.#"); }
std::string PlusTenths(double p) { return "+" + FormatNumber(Rounded(p, 10), "0.0"); }
std::string PlusRate(double p) { return Plus(p) + LocalizedTime::PerSecond(); }
std::string PlusSeconds(double p) { return PlusTenths(p) + LocalizedTime::Compact().Seconds; }
// Values below 10 are minutes, all others seconds.
std::string LessTime(double p) {
    // The limit is strict: 1.5 becomes 90 seconds and 9 becomes 540, but 10 stays 10 seconds.
    double seconds = Rounded(p < 10 ? p * 60 : p, 1);
    // Whole minutes pass 1 as the last argument and all other times pass 2: 120 seconds pass 1, 90
    // seconds pass 2.
    return "-" + LocalizedTime::Format(seconds, std::fmod(seconds, 60) == 0 ? 1 : 2);
}

// One row of the table: the first two fields select an effect, the others say how to show it. The
// formatter is a plain function pointer, so the whole table can be constexpr.
struct Line {
    EffectMetaType type;
    const char* id;   // null: the row holds for any id
    std::string (*amount)(double production);
    const char* term;
    std::string_view sign;   // an inline sprite, or the name of a picture
};

// The third STANDARD row catches all effects of that type that the two rows above it don't name;
// moved up, it would hide them. NANOBOT has no such row, so a nanobot effect with an unlisted id
// gets no text.
constexpr Line LINES[] = {
    {STANDARD, "effect_zez_tap_precent", Times, "effect_zez_tap", "entropy_tap"},
    {STANDARD, "effect_idea_tap_precent", Times, "effect_idea_tap", "idea_tap"},
    {STANDARD, nullptr, Times, "", ""},
    {NONE, "effect_zez_tap_crit", Times, "w_double_tap_chance", "double_tap"},
    {NONE, "", Whole, "w_immediate_logits", logitCurrencyText},
    {ENTROPY_BITS_MULT, nullptr, Times, "w_metabit_prod", metaText},
    {ENTROPY_SOUP_MULT, nullptr, Times, "w_primordial_life", "<sprite=88>"},
    {ENTROPY_OCEAN_MULT, nullptr, Times, "w_ocean_life", "<sprite=89>"},
    {ENTROPY_LAND_MULT, nullptr, Times, "w_land_life", "<sprite=90>"},
    {ENTROPY_FLAT_GAIN, nullptr, Times, "w_entropy_prod", entropyText},
    {ENTROPY_MULT, nullptr, Times, "w_entropy_prod", entropyText},
    {IDEA_BITS_MULT, nullptr, Times, "w_knowledge_prod", ideaBitText},
    {IDEA_GAIN_FLAT, nullptr, Times, "w_idea_prod", ideaText},
    {IDEA_MULT, nullptr, Times, "w_idea_prod", ideaText},
    {IDEA_TAP_FLAT, nullptr, Times, "effect_idea_tap", "idea_tap"},
    {IDEA_TAP_MULT, nullptr, Times, "effect_idea_tap", "idea_tap"},
    {ENTROPY_TAP_MULT, nullptr, Times, "effect_zez_tap", "entropy_tap"},
    {SIMULATION_SPEED, nullptr, Times, "effect_game_speed", "a_speed_2"},
    {IDEA_ANCIENT_MULT, nullptr, Times, "w_ancient_civ", "<sprite=91>"},
    {IDEA_MODERN_MULT, nullptr, Times, "w_modern_civ", "<sprite=92>"},
    {IDEA_FUTURE_MULT, nullptr, Times, "w_future_civ", "a_futuristic_fusion_1"},
    {ENTROPY_TAP_CRIT, nullptr, Times, "w_entropy_crit_tap_chance", "entropy_tap"},
    {IDEA_TAP_CRIT, nullptr, Times, "w_idea_crit_tap_chance", "idea_tap"},
    {FREE_LEVEL_POINT, nullptr, Plus, "simpanel_level_upgrades", "a_free_level_point"},
    {ENTROBIT_AND_IDEABIT_MULT, nullptr, Times, "w_converter_output", "knowledge_converter"},
    {NANOBOT, "a_nanobot_cooldown", LessTime, "a_nanobot_cooldown_title", "a_nanobot_cooldown"},
    {NANOBOT, "a_nanobot_tap_speed", PlusRate, "a_nanobot_tap_speed_title", "a_nano_tap_speed"},
    {NANOBOT, "a_nanobot_buy_speed", PlusSeconds, "a_nanobot_buy_speed_title", "a_nano_buy_speed"},
    {NANOBOT, "a_nanobot_move_speed", PlusSeconds, "a_nanobot_move_speed_title", "a_nano_move_speed"},
    {NANOBOT, "a_nanobot_addition", Plus, "a_nanobot_additional_title", "a_nanobot"},
    {NANOBOT, "a_nanobot_generator_buy_count", PlusTenths, "a_nanobot_generator_buy_count_title", "a_nano_multi_buy"},
};

}   // namespace

PermanentEffectText PermanentEffectText::Of(const Effect& effect) {
    for (const Line& line : LINES) {
        // A null id has to be ruled out first, as it can't be compared with a string.
        if (line.type != effect.type || (line.id && line.id != effect.id)) continue;
        // The sign fills one of the two empty strings: "<sprite=88>" goes to emoji, and
        // "double_tap" goes to spriteName.
        PermanentEffectText text{line.amount(effect.production), LocalizedUiText::Get(line.term), "", ""};
        (line.sign.starts_with('<') ? text.emoji : text.spriteName) = line.sign;
        return text;
    }
    return {};
}

}   // namespace game
