#pragma once

namespace game {

enum class ZoomTierID : int {
    InnerSolarSystem,
    OuterSolarSystem,
    KuiperBelt,
    OortCloud,
    InterstellarSpace,
    NearbyStars,
    Episode19Stars,
    Episode20Exoplanets,
    Episode22Nebula,
    Episode25Milkyway,
    Episode27LocalGroup,
    Episode28LocalSupercluster,
    Episode29Laniakea,
    Episode30Observable,
    Episode30CMB,
    Episode30BeyondEdge,
    Episode31BigBang,
    AlphaCentauri = 100,
};

// A range of the camera's distance. It opens with a rank, and some of the furthest also need an item.
struct ZoomTier {
    ZoomTierID id;
    const char* name;   // the term of the tier's name
    double maxCamDist, defaultCamDist;
    int reqRank;
    const char* reqInfo = nullptr;
};

inline constexpr int ZOOM_TIERS = 17;
std::span<const ZoomTier, ZOOM_TIERS> ZoomTiers();   // the nearest first

int ZoomTierIndexAt(double distance);
// How far out a player of this rank may go with the items that they own. For ranks below 1, the limit is that of the
// last tier.
double ZoomLimit(int rank);
int MaxZoomButton(double rank);   // the last of the eight zoom buttons that a player of this rank may press

}   // namespace game
