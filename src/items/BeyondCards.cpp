#include "items/BeyondCards.h"
#include "items/ItemLiterals.h"

namespace game {

using enum MetaTag;

namespace {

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

constexpr TagItem STORE_TROPHIES[] = {
    {BEYOND_SOLID, "s_webb"_id}, {BEYOND_ASTEROIDS, "s_tea"_id},  {BEYOND_GAS, "s_pioneer"_id},
    {BEYOND_MOON, "s_iss"_id},   {BEYOND_OORT, "s_voyager_1"_id}, {BEYOND_ICE, "s_voyager_2"_id},
};

struct Constellation {
    MetaTag tag;
    const char* id;
    int index;
};

constexpr Constellation CONSTELLATIONS[] = {
    {BEYOND_STAR, "constellation_aries"_id, 10},
    {BEYOND_SOLID, "constellation_cancer"_id, 7},
    {BEYOND_MOON, "constellation_libra"_id, 4},
    {BEYOND_ASTEROIDS, "constellation_capricorn"_id, 1},
    {BEYOND_GAS, "constellation_taurus"_id, 9},
    {BEYOND_ICE, "constellation_leo"_id, 6},
    {BEYOND_COMET, "constellation_virgo"_id, 5},
    {BEYOND_PLANET, "constellation_sagittarius"_id, 2},
    {BEYOND_OORT, "constellation_aquarius"_id, 0},
    {BEYOND_MAIN_SEQUENCE, "constellation_ursamajor"_id, 12},
    {BEYOND_LATE_STAGE, "constellation_orion"_id, 14},
    {BEYOND_EXOPLANET, "constellation_canismajor"_id, 24},
    {BEYOND_GIANT, "constellation_ursaminor"_id, 16},
    {BEYOND_EARTH_LIKE, "constellation_lyra"_id, 22},
    {BEYOND_NEBULA, "constellation_perseus"_id, 13},
    {BEYOND_PLANETARY, "constellation_ara"_id, 26},
    {BEYOND_SUPERNOVA, "constellation_carina"_id, 28},
    {BEYOND_BLACK_HOLE, "constellation_cygnus"_id, 19},
    {BEYOND_DIFFUSE, "constellation_serpens"_id, 27},
    {BEYOND_MILKY_WAY, "constellation_hercules"_id, 17},
    {BEYOND_CLUSTER, "constellation_vela"_id, 29},
    {BEYOND_GALAXY, "constellation_ophiuchus"_id, 31},
    {BEYOND_SPIRAL, "constellation_andromeda"_id, 32},
    {BEYOND_SATELLITE, "constellation_pegasus"_id, 18},
    {BEYOND_ELLIPTICAL, "constellation_aquila"_id, 34},
    {BEYOND_SUPERCLUSTER, "constellation_pavo"_id, 35},
    {BEYOND_SUPERSTRUCTURE, "constellation_draco"_id, 33},
    {BEYOND_VOID, "constellation_bootes"_id, 36},
    {BEYOND_UNIVERSE, "constellation_cetus"_id, 37},
    {BEYOND_QUANTUM, "constellation_centaurus"_id, 38},
    {BEYOND_GENESIS, "constellation_dorado"_id, 39},
    {BEYOND_TERMINUS, "constellation_phoenix"_id, 40},
};
constexpr Constellation EPIC_CONSTELLATIONS[] = {
    {BEYOND_CELESTIAL, "constellation_scorpio"_id, 3},
    {BEYOND_SENTIENCE, "constellation_eridanus"_id, 23},
};

// These three are shown for a kind of nebulae, and speed up no body of that kind.
constexpr Constellation SHOWN_CONSTELLATIONS[] = {
    {BEYOND_EMISSION, "constellation_cygnus"_id, 19},
    {BEYOND_REFLECTION, "constellation_auriga"_id, 21},
    {BEYOND_DARK, "constellation_cassiopeia"_id, 15},
};

const Constellation* FindConstellation(const std::function<bool(const Constellation&)>& isWanted) {
    using Table = std::span<const Constellation>;
    for (Table table : {Table(CONSTELLATIONS), Table(EPIC_CONSTELLATIONS), Table(SHOWN_CONSTELLATIONS)}) {
        if (auto row = std::ranges::find_if(table, isWanted); row != table.end()) return &*row;
    }
    return nullptr;
}

// An effect names its target by a tag, or "all".
bool ActsOn(const ItemInfo& bar, const Effect& effect) {
    return effect.id == "all" ||
           std::ranges::any_of(bar.tags, [&](MetaTag tag) { return engine::NameOf(tag) == effect.id; });
}

// The last card of this kind whose first tag the bar has.
ItemInfo* CardFor(const ItemInfo& bar, EffectMetaType kind) {
    ItemInfo* card = nullptr;
    for (auto [item, effect] : ItemInfoCacher::GetEffects(kind)) {
        bool isTrophy = item->ContainsMetaTag(BEYOND_EPIC_TROPHY);
        if (!isTrophy && !item->tags.empty() && bar.ContainsMetaTag(item->tags[0])) card = item;
    }
    return card;
}

// Whether the table has the card for one of the bar's tags.
template <size_t COUNT>
bool Matches(const TagItem (&table)[COUNT], const ItemInfo& card, const ItemInfo& bar) {
    return std::ranges::any_of(table,
                               [&](const TagItem& row) { return card.type == row.id && bar.ContainsMetaTag(row.tag); });
}

void FindRareCards(const ItemInfo& bar, BeyondCards& cards) {
    for (auto [card, effect] : ItemInfoCacher::GetEffects(EffectMetaType::PAYOUT_RARE)) {
        if (Matches(RARE_CARDS, *card, bar)) cards.rareCard = card;
        else if (Matches(STORE_TROPHIES, *card, bar)) cards.logitRare = card;
    }
}

template <size_t COUNT>
std::vector<BeyondCards::ConstellationParam> FindConstellations(const ItemInfo& bar,
                                                                const Constellation (&table)[COUNT]) {
    std::vector<BeyondCards::ConstellationParam> found;
    for (const Constellation& constellation : table) {
        if (!bar.ContainsMetaTag(constellation.tag)) continue;
        if (ItemInfo* item = ItemInfo::FindItemOrNull(constellation.id)) found.push_back({item, constellation.index});
    }
    return found;
}

std::vector<BeyondCards::EpicTrophyParam> FindTrophies(const ItemInfo& bar) {
    static const ItemInfoMatcher trophies(
        [](const ItemInfo& item) { return item.ContainsMetaTag(BEYOND_EPIC_TROPHY); });
    std::vector<BeyondCards::EpicTrophyParam> found;
    for (ItemInfo* trophy : trophies) {
        std::vector<int> effects;
        for (int i = 0; i < int(trophy->effects.size()); ++i) {
            if (ActsOn(bar, trophy->effects[i])) effects.push_back(i);
        }
        if (!effects.empty()) found.push_back({trophy, std::move(effects)});
    }
    return found;
}

}   // namespace

BeyondCards BeyondCards::Of(const ItemInfo& bar) {
    BeyondCards cards;
    for (auto [item, effect] : ItemInfoCacher::GetEffectsOn(bar.type)) {
        if (item->category == CategoryType::DISPATCH) {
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

    bool isCelestial = bar.ContainsMetaTag(BEYOND_CELESTIAL), isSentient = bar.ContainsMetaTag(BEYOND_SENTIENCE);
    if (isCelestial) cards.epicDiscountCardCelestial = ItemInfo::FindItemOrNull("s_epic_discount"_id);
    if (isSentient) cards.epicDiscountCardInterstellar = ItemInfo::FindItemOrNull("s_epic_discount_2"_id);
    if (isCelestial || isSentient) {
        cards.premiumBeyondBundleCard1 = ItemInfo::FindItemOrNull("s_beyond_bundle_1");
        FindRareCards(bar, cards);
    }
    cards.constellationInfos = FindConstellations(bar, CONSTELLATIONS);
    cards.epicConstellationInfos = FindConstellations(bar, EPIC_CONSTELLATIONS);
    cards.epicTrophyInfos = FindTrophies(bar);
    return cards;
}

bool BeyondCards::IsRareCardFor(const ItemInfo& card, const ItemInfo& bar) { return Matches(RARE_CARDS, card, bar); }

float BeyondCards::ConstellationMultiplier(int constellationIndex) {
    constexpr float MULTIPLIERS[] = {2,    2,    2,    1.5f, 2,    2,    2,     2,    1,    2,    2, 3,    2,    2,
                                     2,    2,    1.5f, 2,    1.5f, 1.5f, 0.05f, 1.5f, 1.5f, 1.5f, 2, 3,    1.5f, 1.5f,
                                     1.5f, 1.5f, 0.1f, 2,    1.5f, 2,    1.5f,  1.5f, 1.5f, 1.5f, 2, 1.5f, 1.5f, 100};
    bool isKnown = constellationIndex >= 0 && constellationIndex < int(std::size(MULTIPLIERS));
    return isKnown ? MULTIPLIERS[constellationIndex] : 1;
}

float BeyondCards::SpeedOf(const std::vector<ConstellationParam>& constellations) {
    float speed = 1;
    for (auto [item, index] : constellations) {
        if (item->IsFinishedConstellation()) speed *= ConstellationMultiplier(index);
    }
    return speed;
}

float BeyondCards::SpeedOf(const ItemInfo& constellation) {
    const Constellation* row =
        FindConstellation([&](const Constellation& each) { return constellation.type == each.id; });
    return row ? ConstellationMultiplier(row->index) : 2;
}

ItemInfo& BeyondCards::ConstellationOf(MetaTag tag) {
    const Constellation* row = FindConstellation([&](const Constellation& each) { return each.tag == tag; });
    return ItemInfo::FindItem((row ? row : CONSTELLATIONS)->id);
}

std::vector<std::string_view> BeyondCards::StoreTrophies() {
    std::vector<std::string_view> ids;
    for (const TagItem& trophy : STORE_TROPHIES) ids.push_back(trophy.id);
    return ids;
}

std::optional<MetaTag> BeyondCards::StoreTrophyTarget(std::string_view trophyId) {
    auto found = std::ranges::find(STORE_TROPHIES, trophyId, &TagItem::id);
    return found == std::end(STORE_TROPHIES) ? std::nullopt : std::optional(found->tag);
}

}   // namespace game
