/*
 * Gathers the items that help one bar of the Beyond, and answers questions about constellations
 * and store trophies. Fixed tables tie item ids to tags, and a bar is matched through the tags it
 * carries. Of() walks the registry's effects and fills a BeyondCards with pointers to items,
 * without asking whether a card is owned or a constellation finished. That check comes later, when
 * BonusOf(), BonusesFor() and the SpeedOf() for lists turn constellations into numbers.
 * ConstellationMultiplier() and the other SpeedOf() read a factor without it.
 */
#include "items/BeyondCards.h"
#include "items/ItemLiterals.h"

namespace game {

using enum MetaTag;

namespace {

// Links a tag to an item id. The tables give the link different meanings: the item pays a bar with
// that tag better, or is merely shown for it.
struct TagItem {
    MetaTag tag;
    const char* id;
};

// The rare card of each kind of bodies. Where a bar belongs to several kinds, the later card in the registry counts.
constexpr TagItem RARE_CARDS[] = {
    {BEYOND_STAR, "s_solar_winds"_id},
    {BEYOND_SOLID, "s_solid_surface"_id},
    {BEYOND_GAS, "s_failed_stars"_id},
    {BEYOND_ICE, "s_heavy_elements"_id},
    {BEYOND_PLANET, "s_hydrostatic_equilibrium"_id},
    {BEYOND_COMET, "s_comets"_id},
    {BEYOND_ASTEROIDS, "s_asteroids"_id},
    {BEYOND_MOON, "s_natural_satellites"_id},
    {BEYOND_OORT, "s_spherical_shell"_id},
    {BEYOND_MAIN_SEQUENCE, "s_main_sequence_rare_payout"_id},
    {BEYOND_LATE_STAGE, "s_late_stage_rare_payout"_id},
    {BEYOND_EXOPLANET, "s_exoplanet_rare_payout"_id},
    {BEYOND_NEBULA, "s_nebula_rare_payout"_id},
    {BEYOND_MILKY_WAY, "s_milkyway_rare_payout"_id},
    {BEYOND_GALAXY, "s_galaxy_rare_payout"_id},
    {BEYOND_SUPERSTRUCTURE, "s_superstructure_rare_payout"_id},
    {BEYOND_QUANTUM, "s_quantum_rare_payout"_id},
};

// Kept apart from RARE_CARDS, so that a bar can have one item of each table at once, in rareCard
// and in logitRare. StoreTrophies() returns the ids in this order.
constexpr TagItem STORE_TROPHIES[] = {
    {BEYOND_SOLID, "s_webb"_id},     {BEYOND_ASTEROIDS, "s_tea"_id}, {BEYOND_GAS, "s_pioneer"_id},
    {BEYOND_OORT, "s_voyager_1"_id}, {BEYOND_ICE, "s_voyager_2"_id}, {BEYOND_MOON, "s_iss"_id},
};

using Constellation = BeyondCards::Constellation;

// A bar with several tags has its constellations in this order.
constexpr Constellation CONSTELLATIONS[] = {
    // Constellations that help one kind of bodies
    {"constellation_aries"_id, 10, 2, "stype_star", BEYOND_STAR},
    {"constellation_cancer"_id, 7, 2, "stype_solid_planet", BEYOND_SOLID},
    {"constellation_libra"_id, 4, 2, "stype_moon", BEYOND_MOON},
    {"constellation_capricorn"_id, 1, 2, "stype_spacerock1", BEYOND_ASTEROIDS},
    {"constellation_taurus"_id, 9, 2, "stype_gas_planet", BEYOND_GAS},
    {"constellation_leo"_id, 6, 2, "stype_ice_planet", BEYOND_ICE},
    {"constellation_virgo"_id, 5, 2, "stype_spacerock2", BEYOND_COMET},
    {"constellation_sagittarius"_id, 2, 2, "stype_dwarf_planet", BEYOND_PLANET},
    {"constellation_aquarius"_id, 0, 2, "stype_oort", BEYOND_OORT},
    {"constellation_ursamajor"_id, 12, 2, "stype_main_sequence", BEYOND_MAIN_SEQUENCE},
    {"constellation_orion"_id, 14, 2, "stype_late_stage", BEYOND_LATE_STAGE},
    {"constellation_canismajor"_id, 24, 2, "stype_exoplanet", BEYOND_EXOPLANET},
    {"constellation_lynx"_id, 15, 2, "stype_super_earth", BEYOND_SUPER_EARTH},
    {"constellation_ursaminor"_id, 16, 1.5f, "stype_giant", BEYOND_GIANT},
    {"constellation_lyra"_id, 22, 1.5f, "stype_earth_like", BEYOND_EARTH_LIKE},
    {"constellation_perseus"_id, 13, 2, "stype_nebula", BEYOND_NEBULA},
    {"constellation_ara"_id, 26, 1.5f, "stype_planetary", BEYOND_PLANETARY},
    {"constellation_carina"_id, 28, 1.5f, "stype_supernova", BEYOND_SUPERNOVA},
    {"constellation_cygnus"_id, 19, 1.5f, "s_lootbox_black_hole", BEYOND_BLACK_HOLE},
    {"constellation_serpens"_id, 27, 1.5f, "stype_diffuse", BEYOND_DIFFUSE},
    {"constellation_hercules"_id, 17, 2, "s_milky_way", BEYOND_MILKY_WAY},
    {"constellation_vela"_id, 29, 1.5f, "stype_cluster", BEYOND_CLUSTER},
    {"constellation_ophiuchus"_id, 31, 2, "stype_galaxy", BEYOND_GALAXY},
    {"constellation_andromeda"_id, 32, 1.5f, "stype_spiral", BEYOND_SPIRAL},
    {"constellation_pegasus"_id, 18, 1.5f, "stype_satellite", BEYOND_SATELLITE},
    {"constellation_aquila"_id, 34, 1.5f, "stype_elliptical", BEYOND_ELLIPTICAL},
    {"constellation_pavo"_id, 35, 1.5f, "stype_supercluster", BEYOND_SUPERCLUSTER},
    {"constellation_draco"_id, 33, 2, "stype_superstructure", BEYOND_SUPERSTRUCTURE},
    {"constellation_bootes"_id, 36, 1.5f, "stype_void", BEYOND_VOID},
    {"constellation_cetus"_id, 37, 1.5f, "stype_universe", BEYOND_UNIVERSE},
    {"constellation_centaurus"_id, 38, 2, "s_lootbox_white_dwarf", BEYOND_QUANTUM,
     "s_constellation_effect_white_dwarf"},
    {"constellation_dorado"_id, 39, 1.5f, "stype_genesis", BEYOND_GENESIS},
    {"constellation_phoenix"_id, 40, 1.5f, "stype_terminus", BEYOND_TERMINUS},
    // Constellations that help half of the Beyond
    {"constellation_scorpio"_id, 3, 1.5f, "stype_celestial_body", BEYOND_CELESTIAL},
    {"constellation_eridanus"_id, 23, 1.5f, "stype_interstellar", BEYOND_SENTIENCE},
    // Constellations that help something else
    {"constellation_gemini"_id, 8, 1, "s_reserachboost", {}, "s_constellation_effect_research"},
    {"constellation_pisces"_id, 11, 3, "s_click_power", {}, "s_constellation_effect_click"},
    {"constellation_cassiopeia"_id, 20, 0.05f, "s_golden_asteroid", {}, "s_constellation_effect_gold_meteor"},
    {"constellation_auriga"_id, 21, 1.5f, "s_lootbox_dwarf", {}, "s_constellation_effect_red_dwarf"},
    {"constellation_hydra"_id, 25, 3, "s_click_power", {}, "s_constellation_effect_click"},
    {"constellation_puppis"_id, 30, 0.1f, "s_golden_asteroid", {}, "s_constellation_effect_gold_meteor"},
    {"", 41, 100, "", {}},   // no constellation has this number
};

// Constellations that the player sees for a kind of nebulae, though they speed up no body of that kind.
constexpr TagItem SHOWN_CONSTELLATIONS[] = {
    {BEYOND_EMISSION, "constellation_cygnus"_id},
    {BEYOND_REFLECTION, "constellation_auriga"_id},
    {BEYOND_DARK, "constellation_cassiopeia"_id},
};

// A row without a tag gives false, since an empty optional equals no tag.
bool HelpsHalfOfTheBeyond(const Constellation& constellation) {
    return constellation.tag == BEYOND_CELESTIAL || constellation.tag == BEYOND_SENTIENCE;
}

// An effect names its target by a tag, or "all".
bool ActsOn(const ItemInfo& bar, const Effect& effect) {
    // The id is compared with the text that NameOf() gives for a tag, so the effects' ids and
    // those names have to agree. "all" matches a bar without tags, too.
    return effect.id == "all" ||
           std::ranges::any_of(bar.tags, [&](MetaTag tag) { return engine::NameOf(tag) == effect.id; });
}

// The last card of this kind whose first tag the bar has.
ItemInfo* CardFor(const ItemInfo& bar, EffectMetaType kind) {
    // A later match overwrites an earlier one, so the order of GetEffects() decides between two
    // cards for the same tag.
    ItemInfo* card = nullptr;
    for (auto [item, effect] : ItemInfoCacher::GetEffects(kind)) {
        bool isTrophy = item->ContainsMetaTag(BEYOND_EPIC_TROPHY);
        // Trophies are left to FindTrophies() and must not take a card's place. The test for empty
        // tags has to come before tags[0] is read. A card tagged A and B doesn't match a bar that
        // has just B.
        if (!isTrophy && !item->tags.empty() && bar.ContainsMetaTag(item->tags[0])) card = item;
    }
    return card;
}

// Whether the table has the card for one of the bar's tags.
template <size_t COUNT>
bool Matches(const TagItem (&table)[COUNT], const ItemInfo& card, const ItemInfo& bar) {
    // Both conditions must hold in the same row: the card listed for BEYOND_ICE doesn't match a
    // bar that has just BEYOND_GAS.
    return std::ranges::any_of(table,
                               [&](const TagItem& row) { return card.type == row.id && bar.ContainsMetaTag(row.tag); });
}

// Rare cards and store trophies come out of the same list of PAYOUT_RARE effects, and the tables
// tell them apart. An item in neither table is passed over. Each field keeps its last match, or
// stays null.
void FindRareCards(const ItemInfo& bar, BeyondCards& cards) {
    for (auto [card, effect] : ItemInfoCacher::GetEffects(EffectMetaType::PAYOUT_RARE)) {
        if (Matches(RARE_CARDS, *card, bar)) cards.rareCard = card;
        else if (Matches(STORE_TROPHIES, *card, bar)) cards.logitRare = card;
    }
}

// Lists the matching constellations in table order, finished or not. With `epic` it takes those
// for half of the Beyond, without it the others, so the two calls in Of() split the matches
// without overlap.
std::vector<BeyondCards::ConstellationParam> FindConstellations(const ItemInfo& bar, bool epic) {
    std::vector<BeyondCards::ConstellationParam> found;
    for (const Constellation& constellation : CONSTELLATIONS) {
        // Rows without a tag help something other than bars of one tag. They have to be skipped
        // before the optional is dereferenced.
        if (!constellation.tag || !bar.ContainsMetaTag(*constellation.tag)) continue;
        if (HelpsHalfOfTheBeyond(constellation) != epic) continue;
        // An id without an item is left out, so the list holds no null pointers, which SpeedOf()
        // relies on. The number goes along because ConstellationMultiplier() finds the factor by
        // it.
        if (ItemInfo* item = ItemInfo::FindItemOrNull(constellation.id)) found.push_back({item, constellation.number});
    }
    return found;
}

std::vector<BeyondCards::EpicTrophyParam> FindTrophies(const ItemInfo& bar) {
    // Built at the first call and shared by later ones, so its condition must not depend on the
    // bar.
    static const ItemInfoMatcher trophies(
        [](const ItemInfo& item) { return item.ContainsMetaTag(BEYOND_EPIC_TROPHY); });
    std::vector<BeyondCards::EpicTrophyParam> found;
    for (ItemInfo* trophy : trophies) {
        std::vector<int> effects;
        // One trophy can act on the bar through several effects. If the first is for "all", the
        // second for a tag that the bar lacks and the third for one that it has, the positions are
        // 0 and 2.
        for (int i = 0; i < int(trophy->effects.size()); ++i) {
            if (ActsOn(bar, trophy->effects[i])) effects.push_back(i);
        }
        // Trophies that do nothing for the bar are left out, so effectIndex has at least one
        // entry.
        if (!effects.empty()) found.push_back({trophy, std::move(effects)});
    }
    return found;
}

}   // namespace

BeyondCards BeyondCards::Of(const ItemInfo& bar) {
    BeyondCards cards;
    // These effects are looked up by the bar's own id, while the cards further down are matched by
    // tag. If several items fit one field, the last one stays.
    for (auto [item, effect] : ItemInfoCacher::GetEffectsOn(bar.type)) {
        if (item->category == CategoryType::DISPATCH) {
            // A mission counts for the target of its first effect alone. The comparison is by
            // address, so the effect must be the one inside the item, not a copy. A mission that
            // reaches the bar through a later effect is dropped here and doesn't get to the
            // branches for cards.
            if (effect == &item->effects[0]) cards.historicInfo = item;
        } else if (effect->type == EffectMetaType::STANDARD) {
            cards.commonSpeed = item;
        } else if (effect->type == EffectMetaType::PAYOUT) {
            cards.commonPayout = item;
        }
    }
    cards.epicSpeedCard = CardFor(bar, EffectMetaType::SPEED_EPIC);
    cards.epicPayoutCard = CardFor(bar, EffectMetaType::PAYOUT_EPIC);
    cards.prestigeCard = CardFor(bar, EffectMetaType::DINO_PRESTIGE);

    // A bar with both tags gets both discount cards. One with neither keeps null for the
    // discounts, the bundle and the rare cards.
    bool isCelestial = bar.ContainsMetaTag(BEYOND_CELESTIAL), isSentient = bar.ContainsMetaTag(BEYOND_SENTIENCE);
    if (isCelestial) cards.epicDiscountCardCelestial = ItemInfo::FindItemOrNull("s_epic_discount"_id);
    if (isSentient) cards.epicDiscountCardInterstellar = ItemInfo::FindItemOrNull("s_epic_discount_2"_id);
    if (isCelestial || isSentient) {
        cards.premiumBeyondBundleCard1 = ItemInfo::FindItemOrNull("s_beyond_bundle_1");
        FindRareCards(bar, cards);
    }
    cards.constellationInfos = FindConstellations(bar, false);
    cards.epicConstellationInfos = FindConstellations(bar, true);
    cards.epicTrophyInfos = FindTrophies(bar);
    return cards;
}

// Looks at RARE_CARDS alone, so a space probe gives false even for a bar that it acts on.
bool BeyondCards::IsRareCardFor(const ItemInfo& card, const ItemInfo& bar) { return Matches(RARE_CARDS, card, bar); }

const Constellation* BeyondCards::FindConstellation(std::string_view id) {
    // The result points into the constant table, so it stays valid and nobody has to free it.
    auto row = std::ranges::find(CONSTELLATIONS, id, &Constellation::id);
    return row == std::end(CONSTELLATIONS) ? nullptr : row;
}

float BeyondCards::ConstellationMultiplier(int constellationIndex) {
    // The number is a key, not a position: number 0 belongs to the ninth row. An unknown number
    // gives 1, which leaves a product unchanged.
    auto row = std::ranges::find(CONSTELLATIONS, constellationIndex, &Constellation::number);
    return row == std::end(CONSTELLATIONS) ? 1 : row->factor;
}

float BeyondCards::BonusOf(const ItemInfo* constellation) {
    // 0 means no bonus, so a caller that multiplies has to test for it. Otherwise the result may
    // be a factor such as 1.5 or a share such as 0.05, and the caller has to know which.
    if (!constellation || !constellation->IsFinishedConstellation()) return 0;
    const Constellation* row = FindConstellation(constellation->type);
    return row ? row->factor : 0;
}

std::vector<float> BeyondCards::BonusesFor(std::string_view subject) {
    std::vector<float> bonuses;
    for (const Constellation& row : CONSTELLATIONS) {
        // Compares the text, not the pointers. Rows can share a subject: "s_click_power" gives {3,
        // 3} once both of its constellations are finished, and {3} after one. The factors stay
        // separate, so the caller decides how to combine them.
        if (row.subject != subject) continue;
        const ItemInfo* item = ItemInfo::FindItemOrNull(row.id);
        if (item && item->IsFinishedConstellation()) bonuses.push_back(row.factor);
    }
    return bonuses;
}

float BeyondCards::SpeedOf(const std::vector<ConstellationParam>& constellations) {
    // Unfinished constellations leave the product as it is. Two finished ones with 2 and 1.5 give
    // 3, and an empty list gives 1.
    float speed = 1;
    for (auto [item, index] : constellations) {
        if (item->IsFinishedConstellation()) speed *= ConstellationMultiplier(index);
    }
    return speed;
}

float BeyondCards::SpeedOf(const ItemInfo& constellation) {
    const Constellation* row = FindConstellation(constellation.type);
    // A share below 1 isn't a speed, so it is replaced by 2, as is a missing row: 0.05 gives 2,
    // while 1.5 stays.
    return row && row->factor >= 1 ? row->factor : 2;
}

ItemInfo& BeyondCards::ConstellationOf(MetaTag tag) {
    // The first row with the tag wins. Rows without a tag are never found here.
    if (auto row = std::ranges::find(CONSTELLATIONS, tag, &Constellation::tag); row != std::end(CONSTELLATIONS))
        return ItemInfo::FindItem(row->id);
    // Reached by tags that no constellation speeds up. BEYOND_EMISSION, for one, gets the
    // constellation whose own row has BEYOND_BLACK_HOLE.
    auto shown = std::ranges::find(SHOWN_CONSTELLATIONS, tag, &TagItem::tag);
    // A tag in neither table gets the first row of CONSTELLATIONS, so moving that row changes the
    // default.
    return ItemInfo::FindItem(shown == std::end(SHOWN_CONSTELLATIONS) ? CONSTELLATIONS->id : shown->id);
}

std::vector<std::string_view> BeyondCards::StoreTrophies() {
    // The views refer to constant text, so they stay valid after the vector is gone.
    std::vector<std::string_view> ids;
    for (const TagItem& trophy : STORE_TROPHIES) ids.push_back(trophy.id);
    return ids;
}

std::optional<MetaTag> BeyondCards::StoreTrophyTarget(std::string_view trophyId) {
    // The ids in RARE_CARDS give no target here, although those cards act on a kind of bodies,
    // too.
    auto found = std::ranges::find(STORE_TROPHIES, trophyId, &TagItem::id);
    return found == std::end(STORE_TROPHIES) ? std::nullopt : std::optional(found->tag);
}

}   // namespace game
