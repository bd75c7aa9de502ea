/*
 * Writes the effects of Beyond trophies as rich text, in two forms that both choose by the
 * effect's type and give an empty text for types they don't list. The tooltip describes the effect
 * in general and names the bodies it applies to, with icon and colour from the table of kinds. The
 * card text gives the factor that one particular item gets, without naming the bodies.
 */
#include "items/TrophyTexts.h"

#include "items/ItemInfo.h"
#include "items/ItemLiterals.h"
#include "text/LocalizedUiText.h"
#include "text/ReadableNumbers.h"
#include "text/TextEdits.h"

namespace game {

using enum EffectMetaType;
using enum MetaTag;
using LocalizedUiText::Format;
using LocalizedUiText::Get;

namespace {

// How one kind of bodies is shown: the sprite number and colour go straight into the text's tags,
// while the term is a key that is looked up whenever a name is made.
struct KindOfBodies {
    MetaTag tag;
    int sprite;
    const char* color;
    const char* term;
};

// Searched by tag from the front, so a second row for a tag would never be reached; otherwise the
// order is free. Sprites and colours may repeat, as 57 does for exoplanets and super-earths. A tag
// needs a row here to have a name at all.
constexpr KindOfBodies KINDS[] = {
    {BEYOND_CELESTIAL, 40, "#afc356", "stype_celestial_body"},
    {BEYOND_SENTIENCE, 53, "#7791c4", "stype_interstellar"},
    {BEYOND_SOLID, 42, "#44a08a", "stype_solid_planet"},
    {BEYOND_PLANET, 47, "#e0961f", "stype_dwarf_planet"},
    {BEYOND_MOON, 43, "#fdc645", "stype_moon"},
    {BEYOND_STAR, 41, "#7ec1f0", "stype_star"},
    {BEYOND_ASTEROIDS, 44, "#e6847a", "stype_spacerock1"},
    {BEYOND_GAS, 45, "#53c487", "stype_gas_planet"},
    {BEYOND_ICE, 46, "#5cecf7", "stype_ice_planet"},
    {BEYOND_COMET, 49, "#7671c3", "stype_spacerock2"},
    {BEYOND_OORT, 48, "#e7a4da", "stype_oort"},
    {BEYOND_MAIN_SEQUENCE, 54, "#ffd946", "stype_main_sequence"},
    {BEYOND_LATE_STAGE, 56, "#ffa75b", "stype_late_stage"},
    {BEYOND_EXOPLANET, 57, "#9eb1bd", "stype_exoplanet"},
    {BEYOND_GIANT, 60, "#d584ad", "stype_giant"},
    {BEYOND_SUPER_EARTH, 57, "#8fc2a0", "stype_super_earth"},
    {BEYOND_EARTH_LIKE, 61, "#66aee6", "stype_earth_like"},
    {BEYOND_NEBULA, 62, "#b579d9", "stype_nebula"},
    {BEYOND_PLANETARY, 63, "#ea8d67", "stype_planetary"},
    {BEYOND_SUPERNOVA, 2, "#9cc5fd", "stype_supernova"},
    {BEYOND_NEUTRON_STAR, 35, "#7671c3", "s_lootbox_neutron_star"},
    {BEYOND_BLACK_HOLE, 35, "#f77a6b", "s_lootbox_black_hole"},
    {BEYOND_DIFFUSE, 34, "#ee4d8d", "stype_diffuse"},
    {BEYOND_GALAXY, 66, "#c0bb9d", "stype_galaxy"},
    {BEYOND_CLUSTER, 65, "#9db9c0", "stype_cluster"},
    {BEYOND_SPIRAL, 67, "#c39074", "stype_spiral"},
    {BEYOND_SATELLITE, 68, "#778d80", "stype_satellite"},
    {BEYOND_ELLIPTICAL, 71, "#bb7fb0", "stype_elliptical"},
    {BEYOND_MILKY_WAY, 64, "#957fc2", "s_milky_way"_id},
    {BEYOND_SUPERCLUSTER, 69, "#7da6b0", "stype_supercluster"},
    {BEYOND_SUPERSTRUCTURE, 70, "#7f98bb", "stype_superstructure"},
    {BEYOND_VOID, 72, "#AA8BE8", "stype_void"},
    {BEYOND_UNIVERSE, 73, "#cfcce7", "stype_universe"},
    {BEYOND_QUANTUM, 74, "#f6f779", "stype_quantum"},
    {BEYOND_GENESIS, 75, "#ff7979", "stype_genesis"},
    {BEYOND_TERMINUS, 75, "#ff7979", "stype_terminus"},
};

// The effect's id is either "all" or the name of a MetaTag member. Both an unknown name and a tag
// without a row in KINDS end as an empty text, so the sentence around it is still built, with
// nothing in that place.
std::string BodiesOf(const Effect& effect) {
    if (effect.id == "all") return fmt::format("<color=yellow>{}</color>", Get("s_all_beyond_gen"));
    auto tag = engine::MemberNamed<MetaTag>(effect.id);
    return tag ? BeyondMetaTagToName(*tag) : "";
}

}   // namespace

std::string BeyondMetaTagToName(MetaTag tag, std::string_view color, bool withSprite) {
    auto kind = std::ranges::find(KINDS, tag, &KindOfBodies::tag);
    if (kind == std::end(KINDS)) return "";
    std::string sprite = withSprite ? fmt::format("<sprite={}>", kind->sprite) : "";
    // An empty colour means the kind's own. The icon stands outside the colour tag, so only the
    // word is wrapped in it.
    return fmt::format("{}<color={}>{}</color>", sprite, color.empty() ? kind->color : color, Get(kind->term));
}

std::string GetBeyondTrophyTooltip(const Effect& effect) {
    auto number = [](double value) { return MakeReadableNumber(value, {.compact = true, .forceScientific = true}); };
    // The sentences are made for bodies of one kind. An effect on "all" gets another sentence.
    auto ofEach = [&](const char* sentence, const char* what) {
        if (effect.id != "all") return Format(sentence, BodiesOf(effect));
        // The name opens the sentence here, so it gets a capital. That has to happen before the
        // colour tag is put around it, as the first character would be the tag's bracket
        // afterwards; this is why BodiesOf isn't used.
        std::string everything = Utility::CapitalizeFirstLetter(Get("s_all_beyond_gen"));
        return Format("fact_line", fmt::format("<color=yellow>{}</color>", everything), Get(what));
    };
    switch (effect.type) {
        case PAYOUT_RARE:
        case PAYOUT_EPIC: return ofEach("s_epic_payout_effect_2", "d_payout") + " ×" + number(effect.production);
        case SPEED_EPIC: return ofEach("s_epic_speed_effect_2", "d_speed") + " ×" + number(effect.production);
        // The factor depends on the item, so the tooltip can only give the range up to the
        // effect's production; the card text calculates the actual value.
        case PAYOUT_CURVE: return ofEach("s_epic_payout_effect_2", "d_payout") + " ×0–" + number(effect.production);
        case PAYOUT_SCALED:
            // Production is an exponent of ten here: 2 stands for a factor of 100. This sentence
            // bypasses ofEach, so an effect on "all" puts the name from BodiesOf into the same
            // sentence as any single kind.
            return Format("s_payout_scaled", BodiesOf(effect)) + " ×" + number(std::pow(10, effect.production));
        default: return "";
    }
}

// For the two epic types the factor is the effect's own production, the same for each item. Curved
// and scaled payouts are worked out by the affected item, so their text can differ from item to
// item and has to be made again when the item's value changes.
std::string GetBeyondTrophyCardEffectString(const Effect& effect, const ItemInfo& affectedItem) {
    auto value = [](double factor, const char* term) {
        // The number becomes a "times" text first and is then put into the translated term, which
        // decides where it stands.
        return Format(term, TimesText(MakeReadableNumber(factor, {.compact = true})));
    };
    switch (effect.type) {
        case PAYOUT_EPIC: return value(effect.production, "times_payout");
        case SPEED_EPIC: return value(effect.production, "times_speed");
        case PAYOUT_CURVE: return value(affectedItem.CalcPayoutCurved(effect), "times_payout");
        case PAYOUT_SCALED: return value(affectedItem.CalcPayoutScaled(effect), "times_payout");
        default: return "";
    }
}

}   // namespace game
