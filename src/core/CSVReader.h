#pragma once

// Reads tables with a line of headers. A value in quotes may hold commas; values are read as whole numbers, other
// numbers or words.
namespace Tarn::Util::CSVReader {

using Value = std::variant<int, float, std::string>;
using Row = std::map<std::string, Value, std::less<>>;

// Lines whose first value is empty are left out.
std::vector<Row> Read(std::string_view text);

}   // namespace Tarn::Util::CSVReader
