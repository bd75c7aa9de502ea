#pragma once

namespace game {

class ItemInfo;

// Puts the Beyond at any rank, and finishes its constellations.
class BeyondDebugController {
public:
    static std::optional<int> ReadInputWhichRank(
        std::string_view typed);   // none, with the reason, unless it is 1 or more

    // Upwards the player gets one of each body that the rank brings; downwards they lose those that it doesn't. False
    // outside the Beyond, and for what is no rank.
    static bool SetRank(std::string_view typed);

    static std::vector<std::string> OpenConstellations();   // their keys
    static void UnlockConstellation(std::string_view key);
    static void UnlockAllConstellations(bool onlyThoseOfRanks);
    inline static engine::Event<ItemInfo&> OnConstellationUnlocked;
};

}   // namespace game
