/*
 * Lists how far the camera may go in each tier, and answers from that list which tier a distance
 * lies in and how far a rank may zoom out. Both searches walk the rows from the start and stop at
 * the first that fails, so distances and ranks must not fall from one row to the next.
 */
#include "beyond/sky/rules/ZoomTiers.h"

#include "items/ItemLiterals.h"

namespace game {

using enum ZoomTierID;

static constexpr ZoomTier TIERS[] = {
    {InnerSolarSystem, "s_inner_solar_system", 2100, 1200, 1},
    {OuterSolarSystem, "s_map2", 12000, 9600, 3},
    {KuiperBelt, "s_kuiper_belt", 60000, 30000, 6},
    {OortCloud, "s_oort_cloud", 3600000, 3000000, 15},
    {InterstellarSpace, "s_map5", 36000000, 30000000, 16},
    {AlphaCentauri, "s_nearby_stars", 5.56e8, 4e8, 17},
    {NearbyStars, "s_nearby_stars", 1741550976, 8.674634e8, 18},
    {Episode19Stars, "s_nearby_stars", 51775225856, 3.6532605e10, 19},
    {Episode20Exoplanets, "s_nearby_stars", 388327112704, 7.311815e10, 20},
    {Episode22Nebula, "s_nearby_stars", 1046988783616, 6.0466804e11, 22},
    {Episode25Milkyway, "s_milky_way", 9701006338737, 4.136329e12, 25},
    {Episode27LocalGroup, "s_local_group", 301843658949928, 1.8201365e13, 27},
    {Episode28LocalSupercluster, "s_local_super", 149612316388849920., 6.284423e15, 28},
    {Episode28LocalSupercluster, "s_local_super", 3.169842131853078e17, 6.284423e15, 28, "s_quasar"_id},
    {Episode30Observable, "s_observable_universe", 6.85e18, 6.284423e15, 30, "s_observable_universe"_id},
    {Episode30CMB, "s_cmb", 8.5e18, 6.284423e15, 30, "s_cmb"_id},
    {Episode30BeyondEdge, "s_beyond_edge", 1.814713832206186e19, 6.284423e15, 30, "s_cosmic_geometry"_id},
};

// The span has a fixed size, so a row added without raising ZOOM_TIERS doesn't compile.
std::span<const ZoomTier, ZOOM_TIERS> ZoomTiers() { return TIERS; }

int ZoomTierIndexAt(double distance) {
    // This is a row and not a ZoomTierID. A tier includes its own maximum: 12000 gives row 1,
    // 12001 gives row 2. Distances beyond the last tier give the last row.
    int index = 0;
    while (index < ZOOM_TIERS - 1 && TIERS[index].maxCamDist < distance) ++index;
    return index;
}

double ZoomLimit(int rank) {
    const ZoomTier* furthest = &TIERS[ZOOM_TIERS - 1];
    for (const ZoomTier& tier : TIERS) {
        const ItemInfo* key = tier.reqInfo ? ItemInfo::FindItemOrNull(tier.reqInfo) : nullptr;
        // The first closed tier ends the search, so a missing item also blocks the tiers behind
        // it.
        if (rank < tier.reqRank || (tier.reqInfo && !(key && key->owned() > 0))) break;
        furthest = &tier;
    }
    // One unit less keeps the camera inside the tier: rank 4 gives 11999.
    return furthest->maxCamDist - 1;
}

int MaxZoomButton(double rank) {
    constexpr int FROM_THE_START = 2;
    constexpr std::array ONE_MORE_AT = {20, 25, 27, 29, 30};
    // Counted from 0: rank 26 has passed 20 and 25, which gives button 4, and rank 30 gives 7.
    return FROM_THE_START + int(std::ranges::count_if(ONE_MORE_AT, [=](int needed) { return rank >= needed; }));
}

}   // namespace game
