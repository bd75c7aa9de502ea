#include "core/CSVReader.h"

#include "core/ParseNumbers.h"
#include "engine/base/Text.h"

namespace Tarn::Util {

namespace {

// Splits at the commas outside of quotes: those that an even number of quotes follows.
std::vector<std::string> SplitLine(std::string_view line) {
    std::vector<std::string> values(1);
    auto quotesLeft = std::ranges::count(line, '"');
    for (char letter : line) {
        if (letter == ',' && quotesLeft % 2 == 0) {
            values.emplace_back();
        } else {
            values.back() += letter;
        }
        if (letter == '"') --quotesLeft;
    }
    return values;
}

CSVReader::Value Read(std::string_view text) {
    size_t first = text.find_first_not_of('"');
    if (first == text.npos) return "";
    text = text.substr(first, text.find_last_not_of('"') - first + 1);
    std::string value = engine::ReplaceAll(std::string(text), "\\", "");
    if (auto whole = StringUtil::TryParseIntInvariant(value)) return *whole;
    if (auto number = StringUtil::TryParseFloatInvariant(value)) return *number;
    return value;
}

}   // namespace

std::vector<CSVReader::Row> CSVReader::Read(std::string_view text) {
    // Every kind of line break becomes one or two "\n"; the empty lines that this makes are left out below.
    std::vector<std::string> lines = engine::Split(engine::ReplaceAll(std::string(text), "\r", "\n"), '\n');
    std::vector<std::string> headers = SplitLine(lines.front());
    std::vector<Row> rows;
    for (size_t i = 1; i < lines.size(); ++i) {
        std::vector<std::string> values = SplitLine(lines[i]);
        if (values.front().empty()) continue;
        Row& row = rows.emplace_back();
        for (size_t j = 0; j < std::min(headers.size(), values.size()); ++j) row[headers[j]] = Util::Read(values[j]);
    }
    return rows;
}

}   // namespace Tarn::Util
