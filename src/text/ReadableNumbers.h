#pragma once

#include "core/BigNumber.h"

namespace game {

// How the player wants large numbers: "1.50 Million", "1.50 E6" or "1.50 M" with letters of our own from AA on. The
// choice is kept as the preference "UI_Display".
enum class NumberNotation : int { Normal, Scientific, Custom };
NumberNotation CurrentNotation();
void SetNotation(NumberNotation notation);   // after this, every cached text is built anew
// Shows another notation until the player chooses one, or until the preview is called off by none. It isn't stored.
void PreviewNotation(std::optional<NumberNotation> notation);

struct NumberLook {
    bool compact = false;           // "1.50 M" instead of "1.50 Million", which only English players read
    bool allowDecimal = true;       // small values show up to two decimals
    bool showDecimalTens = false;   // values in the tens and thousands show decimals, too
    bool forceScientific = false;   // scientific notation, whatever the player chose
    bool forceNormalNotation = false;
    // "1.5 M" instead of "1.50 M". Not for numbers that keep changing, whose text would change in length.
    bool omitsZeros = false;
};

// A number as the player reads it. Chinese players get their own units, in steps of 10,000.
std::string MakeReadableNumber(double value, NumberLook look = {});
std::string MakeReadableNumber(BigNumber value, NumberLook look = {});
std::string Readable(BigNumber value);   // a compact number
// "66", for a text that goes on with "million years". Languages that have no word for a million write the whole number:
// "6600万".
std::string MakeReadableMillions(int millions);

// "1.23E+45", in every notation.
std::string MakeScientificNotation(double value);
std::string MakeScientificNotation(BigNumber value);

}   // namespace game
