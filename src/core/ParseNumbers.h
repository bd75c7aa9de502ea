#pragma once

namespace Tarn::Util::StringUtil {

// Numbers as files have them, whatever the player's language. Spaces around them don't matter.
std::optional<int> TryParseIntInvariant(std::string_view text);
std::optional<float> TryParseFloatInvariant(std::string_view text);
std::optional<double> TryParseDoubleInvariant(std::string_view text);

}   // namespace Tarn::Util::StringUtil
