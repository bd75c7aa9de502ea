#pragma once

namespace game {

class ItemInfo;

// Puts the Beyond at any rank, and finishes its constellations.
class BeyondDebugController {
public:
    // None, with the reason on the debug menu, unless the text is a whole number.
    static std::optional<int> ReadInputWhichRank(std::string_view typed);

    // On the way up the player gets one of each body that the ranks bring; on the way down they lose the bodies of
    // higher ranks. False outside the Beyond, and for a text that is no rank.
    static bool SetRank(std::string_view typed);

    static std::vector<std::string> OpenConstellations();   // the keys of the open constellations
    static void UnlockConstellation(std::string_view key);
    static void UnlockAllConstellations(bool onlyThoseOfRanks);
    inline static engine::Event<ItemInfo&> OnConstellationUnlocked;
};

}   // namespace game
