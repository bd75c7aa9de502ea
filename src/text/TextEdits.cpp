#include "text/TextEdits.h"

#include <charconv>

#include "core/Constants.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "text/LocalizedCase.h"
#include "text/LocalizedUiText.h"

namespace game::Utility {

std::string CapitalizeFirstLetter(std::string_view text) { return LocalizedCase::CapitalizeFirstLocalized(text); }
std::string CapitalizeAllLetter(std::string_view text) { return LocalizedCase::ToUpperLocalized(text); }

std::string Verbatim(std::string_view text) {
    const std::string NOTHING = "\u200b";   // a space without width
    return NOTHING + engine::ReplaceAll(std::string(text), "<", "<" + NOTHING);
}

std::string Highlighted(std::string_view text) {
    return text.empty() ? "" : fmt::format("<color={}>{}</color>", Constants::COLOR_HIGHLIGHT_HEX, text);
}

std::string TryFormatString(std::string_view translated, std::span<const FormatArgument> inserts) {
    if (translated.empty()) return "String is empty with a source string of !";
    if (auto text = TryFormatText(translated, inserts)) return *text;
    engine::LogError("FAILED FORMAT STRING! Key:{} Language:{}", translated, localization().Name());
    return "Can't format string!";
}

double StringToDouble(std::string_view text) {
    const NumberSymbols& symbols = localization().Symbols();
    std::string plain = engine::ReplaceAll(std::string(engine::Trim(text)), symbols.group, "");
    plain = engine::ReplaceAll(plain, symbols.decimal, ".");
    double value = 0;
    auto [end, error] = std::from_chars(plain.data(), plain.data() + plain.size(), value);
    return error == std::errc() && end == plain.data() + plain.size() ? value : 0;
}

std::string ReplacePatternSequenceTerms(std::string text, PatternSequences sequence, int firstIndex,
                                        std::span<const std::string> replacements) {
    for (size_t i = 0; i < replacements.size(); ++i) {
        int index = firstIndex + int(i);
        if (sequence == PatternSequences::SequenceNumbers) {
            text = engine::ReplaceAll(std::move(text), fmt::format("{{{}}}", index), replacements[i]);
        } else if (index >= 0 && index < 26) {
            text = engine::ReplaceAll(std::move(text), fmt::format("{{{}}}", char('A' + index)), replacements[i]);
            text = engine::ReplaceAll(std::move(text), fmt::format("{{{}}}", char('a' + index)), replacements[i]);
        }
    }
    return text;
}

}   // namespace game::Utility
