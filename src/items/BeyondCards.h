#pragma once

#include "items/ItemMatchers.h"

namespace game {

// All that makes one progress bar of the Beyond faster, cheaper or better paid. A card that doesn't exist is null.
struct BeyondCards {
    ItemInfo* commonSpeed = nullptr;
    ItemInfo* commonPayout = nullptr;
    // Cards for all celestial bodies, or for all that think
    ItemInfo* epicSpeedCard = nullptr;
    ItemInfo* epicPayoutCard = nullptr;
    ItemInfo* epicDiscountCardCelestial = nullptr;
    ItemInfo* epicDiscountCardInterstellar = nullptr;
    ItemInfo* prestigeCard = nullptr;
    ItemInfo* premiumBeyondBundleCard1 = nullptr;
    // Cards for all bodies of one kind
    ItemInfo* rareCard = nullptr;
    ItemInfo* logitRare = nullptr;      // a space probe
    ItemInfo* historicInfo = nullptr;   // a mission: each time it is finished, the bar gets cheaper

    // Constellations that speed up the bar once they are finished. The epic ones act on half of the Beyond, the others
    // on one kind of bodies.
    struct ConstellationParam {
        ItemInfo* constellationInfo;
        int constellationIndex;
    };
    std::vector<ConstellationParam> constellationInfos, epicConstellationInfos;

    // A trophy, and the positions of those of its effects that act on the bar.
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
        float factor;                 // a value below 1 is a share that is added
        const char* subject;          // the term of what the constellation helps
        std::optional<MetaTag> tag;   // the tag of the bars that the constellation speeds up
        const char* sentence = "s_constellation_effect";
    };
    static const Constellation* FindConstellation(std::string_view id);   // null for one that does nothing
    static float BonusOf(const ItemInfo* constellation);                  // its factor; 0 until it is finished
    // The factors of all finished constellations that help this.
    static std::vector<float> BonusesFor(std::string_view subject);

    // The factor that the constellation with this number gives to speed, and the factor of a whole list.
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
