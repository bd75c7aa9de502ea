#include "text/LocalizedCase.h"

#include <unicode/locid.h>
#include <unicode/uchar.h>

#include "text/IcuText.h"

namespace game::LocalizedCase {

namespace {

icu::Locale Rules() { return icu::Locale(localization().Code().c_str()); }

}   // namespace

std::string ToUpperLocalized(std::string_view text) { return Narrow(Wide(text).toUpper(Rules())); }
std::string ToLowerLocalized(std::string_view text) { return Narrow(Wide(text).toLower(Rules())); }

std::string CapitalizeFirstLocalized(std::string_view text) {
    icu::UnicodeString wide = Wide(text);
    int32_t first = wide.moveIndex32(0, 1);
    return Narrow(wide.tempSubString(0, first).toUpper(Rules()) + wide.tempSubString(first));
}

std::string ToTitleCaseLocalized(std::string_view text) {
    icu::UnicodeString wide = Wide(text), result;
    auto isLetter = [&](int32_t index) { return index < wide.length() && u_isalpha(wide.char32At(index)); };
    for (int32_t start = 0; start < wide.length();) {
        int32_t end = start;
        while (isLetter(end) || (end > start && end < wide.length() && wide.char32At(end) == '\''))
            end = wide.moveIndex32(end, 1);
        if (end == start) end = wide.moveIndex32(end, 1);
        icu::UnicodeString word(wide, start, end - start);
        icu::UnicodeString capitals = icu::UnicodeString(word).toUpper(Rules());
        if (word != capitals || word.countChar32() == 1) {
            int32_t first = word.moveIndex32(0, 1);
            word =
                icu::UnicodeString(word, 0, first).toUpper(Rules()) + icu::UnicodeString(word, first).toLower(Rules());
        }
        result += word;
        start = end;
    }
    return Narrow(result);
}

}   // namespace game::LocalizedCase
