/*
 * Builds the text for offline earnings, hands out the short time words, trims fractions and
 * prepares the letter i for labels that change case. ForCaseStyle first asks
 * DeviceCasesDifferently, then swaps letters through UpperI or LowerI.
 */
#include "gallery/rules/SpareTexts.h"

#include <unicode/locid.h>

#include "text/CurrencyTexts.h"
#include "text/IcuText.h"
#include "text/LocalizedCase.h"
#include "text/LocalizedTime.h"
#include "text/LocalizedUiText.h"

namespace game {

std::string LocalizedRewardText::OfflineEarnings(const Cry& amount) {
    std::string readable = MakeReadableCry(amount, {.compact = false, .linebreaks = true});
    return LocalizedUiText::Format("offline_earnings", "<size=160%>" + readable + "</size>");
}

std::array<std::string, 4> Utility::GetCurrentLangTimeUnits() {
    const LocalizedTime::Units& units = LocalizedTime::Compact();
    return {units.Days, units.Hours, units.Minutes, units.Seconds};
}
std::string Utility::GetSecondsText() { return LocalizedTime::Compact().Seconds; }

std::string TrimAmountZeros(std::string text, std::string_view separator) {
    size_t point = text.find(separator);
    // An empty separator would be found at the start, and "1200" would shrink to "12".
    if (separator.empty() || point == text.npos) return text;
    size_t digits = point + separator.size();
    // The digits end at a suffix or, through min, at the end of the text. In "1.50K" `end` is 4
    // and `kept` falls to 3, so one zero goes.
    size_t end = std::min(text.find_first_not_of("0123456789", digits), text.size()), kept = end;
    while (kept > digits && text[kept - 1] == '0') --kept;
    // No digit is left, so the separator goes as well: "2.00M" becomes "2M".
    if (kept == digits) kept = point;
    return text.erase(kept, end - kept);
}

namespace LocalizedCase {

bool DeviceCasesDifferently(std::string_view languageCode) {
    return !languageCode.empty() && UsesTurkishI(languageCode) != UsesTurkishI(icu::Locale::getDefault().getName());
}

std::string ForCaseStyle(const std::string& text, int style, bool richText, std::string_view languageCode) {
    // If the device and the game's language agree on the i, the label's own change is already
    // right.
    if ((style & (LOWER_CASE | UPPER_CASE)) == 0 || !DeviceCasesDifferently(languageCode)) return text;
    auto change = style & UPPER_CASE ? UpperI : LowerI;
    icu::UnicodeString wide = Wide(text);
    for (int32_t i = 0; i < wide.length(); ++i) {
        // Jumps to the closing bracket of a tag; a "<" that is never closed counts as ordinary
        // text.
        int32_t end = richText && wide[i] == u'<' ? wide.indexOf(u'>', i) : -1;
        if (end >= 0) i = end;
        else wide.setCharAt(i, change(wide[i], UsesTurkishI(languageCode)));
    }
    return Narrow(wide);
}

char16_t UpperI(char16_t c, bool turkish) {
    // With Turkish rules the i gets its dotted capital here, because a device with other rules
    // would make it a plain I.
    if (c == u'i') return turkish ? u'\u0130' : u'I';
    return c == u'\u0131' ? u'I' : c;
}

char16_t LowerI(char16_t c, bool turkish) {
    if (c == u'I') return turkish ? u'\u0131' : u'i';
    return c == u'\u0130' ? u'i' : c;
}

}   // namespace LocalizedCase

}   // namespace game
