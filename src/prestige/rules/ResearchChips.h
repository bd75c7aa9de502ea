#pragma once

namespace game {

// Each level beyond the first gives a chip, and so do some missions and modules. A chip strengthens entropy or ideas,
// and every ten that are spent double both.
class ResearchChips {
public:
    enum class Side { Entropy, Ideas };
    static constexpr int CHIPS_PER_DOUBLING = 10;

    static int Available();
    static int Spent(Side side);
    static int Fill();                      // how many chips count towards the next doubling
    static double LevelBonus();             // the factor that the doublings give
    static double Boost(Side side);         // the factor by which the economy multiplies
    static double GainPerChip(Side side);   // what one more chip adds to Boost

    // Spends one chip and saves. False without a chip.
    static bool Allocate(Side side);
    // Spends all chips that are there, half on each side; entropy gets the odd one.
    static void AllocateNewResearchChips();
    // Takes all chips back and splits those of this level in the same way; -1 stands for the player's present level.
    static void AllocatePlayerLevelPoints(int projected);
    static void ResetPlayerUpgrades();   // takes all chips back

    // Counts anew the chips that modules and missions have given. If the player has spent more chips than there are,
    // takes the surplus back.
    static void SyncBonusLevelPoints();
    static void UnallocateExtraChips();
};

}   // namespace game
