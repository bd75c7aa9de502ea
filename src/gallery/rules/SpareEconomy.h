#pragma once

#include "core/Cry.h"

// What the economy can do though nothing in the game asks for it, and the figures by which its first items were priced.
namespace game::SpareEconomy {

void ClearIdeas();
void ClearVaradodiz();    // refuses: Varadodiz are the player's, whatever else starts over
void FloorBankValues();   // leaves whole amounts, as a purchase by hand does; less than ten keeps its fraction
// Lets the progress bars run for so long, as fast as they do now. They come forward and pay nothing.
void AdvanceTimeOfProgBarNoPayout(double seconds);
// Lets the statistic of mutagen count so much beside what the bank holds.
void ForceUpdateScience(const Cry& science);

// How many copies a card has taken by each of its levels, with those for the next one.
std::array<int, 23> GetCardsNeededSummed();

// The text with its curly brackets turned round, for formats that came with the wrong ones. "@" and "#" count as
// brackets, too.
std::string RepairFormatting(std::string format);

// The prices of the first eleven generators, and by how much more a civilisation cost than the one before.
inline constexpr double BASECOST_1 = 15, BASECOST_2 = 100, BASECOST_3 = 600, BASECOST_4 = 3000, BASECOST_5 = 10000,
                        BASECOST_6 = 40000, BASECOST_7 = 200000, BASECOST_8 = 1666666, BASECOST_9 = 59456789,
                        BASECOST_10 = 1655555505, BASECOST_11 = 67000000000;
inline constexpr double CIVDEX = 2.3f;

// How much more a generator brought from so many on.
inline constexpr double PRODUCTION_MULTIPLIER_75 = 35672, PRODUCTION_MULTIPLIER_125 = 38657168;

// How many seconds of its own income a generator cost: before the singularity, after it, and on Mars.
inline constexpr double BASECOST_INCOME_RATIO = 400, BASECOST_INCOME_RATIO_POST_SING = 8000,
                        BASECOST_INCOME_RATIO_MARS = 130000;

inline constexpr int BEYOND_ACH_TOTAL = 200;   // achievements of the Beyond, before the early universe

}   // namespace game::SpareEconomy
