/*
 * Sorts out the tags of Beyond bodies and, among these, the ones with a rare card. The second test
 * builds on the first, so a tag accepted there also counts as rare unless it is listed as an
 * exception.
 */
#include "gallery/rules/BeyondTags.h"

#include "items/ItemTypes.h"

namespace game {

using enum MetaTag;

bool isBeyondTag(MetaTag tag) {
    constexpr std::array OF_THE_SOLAR_SYSTEM = {BEYOND_CELESTIAL, BEYOND_SENTIENCE, BEYOND_SOLID,     BEYOND_PLANET,
                                                BEYOND_MOON,      BEYOND_STAR,      BEYOND_ASTEROIDS, BEYOND_GAS,
                                                BEYOND_ICE,       BEYOND_COMET,     BEYOND_OORT};
    // This relies on the numeric order of the enum: a tag inserted between the two ends is
    // accepted too.
    bool isOfTheStars =
        tag >= BEYOND_MAIN_SEQUENCE && tag <= BEYOND_TERMINUS && tag != BEYOND_SERIES_1 && tag != BEYOND_SERIES_2;
    return isOfTheStars || std::ranges::count(OF_THE_SOLAR_SYSTEM, tag) > 0;
}

bool isBeyondRareTag(MetaTag tag) {
    constexpr std::array WITHOUT_CARD = {BEYOND_CELESTIAL,  BEYOND_SENTIENCE, BEYOND_EMISSION,
                                         BEYOND_REFLECTION, BEYOND_DARK,      BEYOND_NEUTRON_STAR};
    return isBeyondTag(tag) && std::ranges::count(WITHOUT_CARD, tag) == 0;
}

}   // namespace game
