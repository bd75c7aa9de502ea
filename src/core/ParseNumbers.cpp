#include "core/ParseNumbers.h"

#include <charconv>

#include "engine/base/Text.h"

namespace Tarn::Util::StringUtil {

namespace {

template <class Number>
std::optional<Number> Parse(std::string_view text) {
    text = engine::Trim(text);
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    Number value{};
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    bool isRead = error == std::errc() && end == text.data() + text.size();
    return isRead && std::isfinite(double(value)) ? std::optional(value) : std::nullopt;   // "nan" is a word
}

}   // namespace

std::optional<int> TryParseIntInvariant(std::string_view text) { return Parse<int>(text); }
std::optional<float> TryParseFloatInvariant(std::string_view text) {
    std::optional<double> value = Parse<double>(text);   // so that what is too small for a float reads as 0
    return value && std::isfinite(float(*value)) ? std::optional(float(*value)) : std::nullopt;
}
std::optional<double> TryParseDoubleInvariant(std::string_view text) { return Parse<double>(text); }

}   // namespace Tarn::Util::StringUtil
