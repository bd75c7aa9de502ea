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

// A band of the camera's distance. The player's rank opens it, and at the far end an item, too.
struct ZoomTier {
    ZoomTierID id;
    const char* name;   // a term
    double maxCamDist, defaultCamDist;
    int reqRank;
    const char* reqInfo = nullptr;
};

inline constexpr int ZOOM_TIERS = 17;
std::span<const ZoomTier, ZOOM_TIERS> ZoomTiers();   // from the nearest

int ZoomTierIndexAt(double distance);
// How far out a player of this rank may go with what they own. Without any rank there is no limit but the last.
double ZoomLimit(int rank);
int MaxZoomButton(double rank);   // the last of the eight that it may press

}   // namespace game
