#include "engine/render/WorldScale.h"

namespace engine {

void WorldScale::Learn(double seconds) {
    constexpr int ENOUGH = 10;
    // In full size, a picture has twice the pixels, and takes at most twice as long. The world grows again only where
    // that would be fast enough, or it would go to and fro between the sizes.
    double longest = isSmall ? LONGEST * SMALL * SMALL : LONGEST;
    bool shouldBeSmall = seconds > longest;
    dissent = shouldBeSmall == isSmall ? 0 : dissent + 1;
    if (dissent < ENOUGH) return;
    isSmall = shouldBeSmall;
    dissent = 0;
}

}   // namespace engine
