#pragma once

#include "core/BigDoubleUtil.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Time.h"

namespace game {

// The record's customVars hold text: numbers with "." and no grouping, whatever the player's language is. A double
// keeps 15 digits, a big number all that it has.
std::string SaveText(double value);
std::string SaveText(BigNumber value);
inline std::string SaveText(int64_t value) { return fmt::to_string(value); }
inline std::string SaveText(int value) { return fmt::to_string(value); }
inline std::string SaveText(bool value) { return value ? "True" : "False"; }

// Values back from text. No function fails: what can't be read is reported under its key, and reads as 0.
namespace SaveFileParserUtil {

BigDoubleUtil::Narrowed<BigNumber> ConvertSavePairToBigDoubleAdvanced(std::string_view key, std::string_view text);
inline BigNumber ConvertSavePairToBigDouble(std::string_view key, std::string_view text) {
    return ConvertSavePairToBigDoubleAdvanced(key, text).value;
}
BigDoubleUtil::Narrowed<double> ConvertSavePairToDoubleAdvanced(std::string_view key, std::string_view text);
inline double ConvertSavePairToDouble(std::string_view key, std::string_view text) {
    return ConvertSavePairToDoubleAdvanced(key, text).value;
}
engine::Duration ConvertSavePairToTimeSpan(std::string_view key, double seconds);
int64_t ConvertSavePairToInt(std::string_view key, std::string_view text);
bool ConvertSavePairToBool(std::string_view text);   // "true" in any case; all else is false

}   // namespace SaveFileParserUtil

}   // namespace game
