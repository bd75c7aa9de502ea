/*
 * Finds where text may be cut: NextCluster measures one cluster, and FirstClusters adds up
 * clusters until the next would pass the limit.
 */
#include "engine/text/scripts/Clusters.h"

#include <unicode/uchar.h>

#include "engine/base/Text.h"
#include "engine/text/scripts/IndicShaper.h"

namespace engine {

size_t NextCluster(std::u32string_view text, size_t start) {
    constexpr char32_t FIRST_MARK = 0x300;
    size_t end = text[start] < FIRST_MARK ? start + 1 : IndicShaper::NextSyllable(text, start).end;
    auto extends = [](char32_t code) { return code >= FIRST_MARK && (U_GET_GC_MASK(UChar32(code)) & U_GC_M_MASK); };
    while (end < text.size() && extends(text[end])) ++end;
    return end;
}

std::string_view FirstClusters(std::string_view text, size_t mostCharacters) {
    // One character more than allowed is decoded, so a mark just past the limit still counts: "e"
    // with a separate accent and a limit of 1 gives an empty text.
    std::u32string characters = Decode(FirstCharacters(text, mostCharacters + 1));
    size_t kept = 0;
    while (kept < characters.size() && NextCluster(characters, kept) <= mostCharacters)
        kept = NextCluster(characters, kept);
    return FirstCharacters(text, kept);
}

}   // namespace engine
