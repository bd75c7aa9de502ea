#pragma once

#include "items/ItemMatchers.h"

namespace game {

// What speeds up, cheapens and raises the payout of one progress bar in the Beyond. A card that isn't there is null.
struct BeyondCards {
    ItemInfo* commonSpeed = nullptr;
    ItemInfo* commonPayout = nullptr;
    // These act on all celestial bodies, or on all that think.
    ItemInfo* epicSpeedCard = nullptr;
    ItemInfo* epicPayoutCard = nullptr;
    ItemInfo* epicDiscountCardCelestial = nullptr;
    ItemInfo* epicDiscountCardInterstellar = nullptr;
    ItemInfo* prestigeCard = nullptr;
    ItemInfo* premiumBeyondBundleCard1 = nullptr;
    // These on all bodies of one kind.
    ItemInfo* rareCard = nullptr;
    ItemInfo* logitRare = nullptr;      // a space probe
    ItemInfo* historicInfo = nullptr;   // the mission that makes the bar cheaper each time it comes back

    // Finished constellations speed it up: rarely a kind of bodies, epically half of the Beyond.
    struct ConstellationParam {
        ItemInfo* constellationInfo;
        int constellationIndex;
    };
    std::vector<ConstellationParam> constellationInfos, epicConstellationInfos;

    // Those effects of a trophy that act on the bar.
    struct EpicTrophyParam {
        ItemInfo* info;
        std::vector<int> effectIndex;
    };
    std::vector<EpicTrophyParam> epicTrophyInfos;

    static BeyondCards Of(const ItemInfo& bar);
    static bool IsRareCardFor(const ItemInfo& card, const ItemInfo& bar);

    // What a constellation does once it is finished.
    struct Constellation {
        std::string_view id;
        int number;
        float factor;                 // below 1 it is a share that is added
        const char* subject;          // the term of what it helps
        std::optional<MetaTag> tag;   // of the bars that it speeds up
        const char* sentence = "s_constellation_effect";
    };
    static const Constellation* FindConstellation(std::string_view id);   // null for one that does nothing
    static float BonusOf(const ItemInfo* constellation);                  // its factor; 0 until it is finished

    // The factor by the constellation's number, and those of a list together.
    static float ConstellationMultiplier(int constellationIndex);
    static float SpeedOf(const std::vector<ConstellationParam>& constellations);
    static float SpeedOf(const ItemInfo& constellation);   // once it is finished
    // The constellation that is shown for a kind of bodies, or for a half of the Beyond.
    static ItemInfo& ConstellationOf(MetaTag tag);

    static std::vector<std::string_view> StoreTrophies();   // the ids of the space probes
    // The kind of bodies that a space probe acts on; none for any other item.
    static std::optional<MetaTag> StoreTrophyTarget(std::string_view trophyId);
};

}   // namespace game
