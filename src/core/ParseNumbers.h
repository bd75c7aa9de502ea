#pragma once

namespace Tarn::Util::StringUtil {

// Reads numbers in the form that files use, whatever the player's language. Spaces around them don't matter.
std::optional<int> TryParseIntInvariant(std::string_view text);
std::optional<float> TryParseFloatInvariant(std::string_view text);
std::optional<double> TryParseDoubleInvariant(std::string_view text);

}   // namespace Tarn::Util::StringUtil
