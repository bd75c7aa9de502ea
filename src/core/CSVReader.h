#pragma once

namespace Tarn::Util {

namespace StringUtil {

// Numbers as files have them, whatever the player's language. Spaces around them don't matter.
std::optional<int> TryParseIntInvariant(std::string_view text);
std::optional<float> TryParseFloatInvariant(std::string_view text);
std::optional<double> TryParseDoubleInvariant(std::string_view text);

}   // namespace StringUtil

// Tables with a line of headers. A value in quotes may hold commas; whole numbers, numbers and words keep their kind.
namespace CSVReader {

using Value = std::variant<int, float, std::string>;
using Row = std::map<std::string, Value, std::less<>>;

// Lines whose first value is empty are left out.
std::vector<Row> Read(std::string_view text);

}   // namespace CSVReader

}   // namespace Tarn::Util
