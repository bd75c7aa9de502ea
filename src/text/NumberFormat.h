#pragma once

#include "core/BigNumber.h"

namespace game {

// The signs with which a language writes numbers. The defaults are the signs in files, saves and servers.
struct NumberSymbols {
    std::string decimal = ".", group = ",", minus = "-", plus = "+", percent = "%";
    std::string notANumber = "NaN", infinity = "Infinity";
    bool percentFirst = false;             // "%5", as in Turkish
    int firstGroup = 3, otherGroups = 3;   // digits in the group before the decimal sign and in those before it
};

// Writes a number as a format says. Halves are rounded away from zero, as one does on paper.
//
//     N2   1,234.50        0.##      at most two decimals
//     F2   1234.50         0.00E+0   1.23E+3
//     D2   07              00        07
//     G15  1234.5          +0;-0;0   one form each for positive, negative and zero
//     R    shortest text   0.#%      12.5%
//          that reads back
std::string FormatNumber(double value, std::string_view format, const NumberSymbols& symbols);
std::string FormatNumber(int64_t value, std::string_view format, const NumberSymbols& symbols);

// A number in this format with the signs of the player's language.
std::string FormatNumber(double value, std::string_view format);
// "5%" for "5", and "+5%" for "+5".
std::string InPercent(std::string number);
// "×2" for "2", and nothing for nothing.
std::string TimesText(std::string_view amount);
// A number in this format with the signs for files, saves and servers.
std::string FormatInvariant(double value, std::string_view format);

// A number that is written in a way of its own: "1.5 M", or in a colour. The value decides on the plural form.
struct Counted {
    double count;
    std::string_view text;
};

// One value for a placeholder in a text.
class FormatArgument {
public:
    template <std::integral Number>
    FormatArgument(Number value) : value(int64_t(value)) {}
    FormatArgument(double value) : value(value) {}
    FormatArgument(BigNumber value) : value(value) {}
    FormatArgument(std::string_view value) : value(value) {}
    FormatArgument(const std::string& value) : value(std::string_view(value)) {}
    FormatArgument(const char* value) : value(std::string_view(value)) {}
    FormatArgument(const Counted& value) : value(value) {}

    std::string Format(std::string_view format) const;
    std::optional<double> Count() const;   // none for a text

private:
    std::variant<int64_t, double, BigNumber, std::string_view, Counted> value;
};

// Fills "{0}", "{1:00}" and so on with the arguments; "{{" and "}}" are braces. None if an argument is missing or a
// brace isn't closed.
std::optional<std::string> TryFormatText(std::string_view text, std::span<const FormatArgument> arguments);

// TryFormatText for texts that translators write: a faulty text is shown as it stands, and logged once.
std::string FormatText(std::string_view text, std::span<const FormatArgument> arguments);
template <class... Arguments>
std::string FormatText(std::string_view text, const Arguments&... arguments) {
    const std::array<FormatArgument, sizeof...(arguments)> all{FormatArgument(arguments)...};
    return FormatText(text, std::span<const FormatArgument>(all));
}

}   // namespace game
