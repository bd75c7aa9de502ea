#include "text/DateDisplay.h"

#include <unicode/dtfmtsym.h>
#include <unicode/smpdtfmt.h>

#include "engine/base/Text.h"
#include "text/IcuText.h"
#include "text/LocalizedCase.h"

namespace game::DateDisplay {

namespace {

const icu::UnicodeString HINDI_MONTHS[] = {u"जनवरी", u"फ़रवरी", u"मार्च",  u"अप्रैल",  u"मई",   u"जून",
                                           u"जुलाई",  u"अगस्त",  u"सितंबर", u"अक्तूबर", u"नवंबर", u"दिसंबर"};

struct Language {
    Patterns patterns;
    std::unique_ptr<icu::SimpleDateFormat> writer;
};

std::string PatternOf(icu::DateFormat* format) {
    std::unique_ptr<icu::DateFormat> owned(format);
    auto* simple = dynamic_cast<icu::SimpleDateFormat*>(format);
    icu::UnicodeString pattern;
    return simple ? Narrow(simple->toPattern(pattern)) : "";
}

Language Create(const std::string& code) {
    bool isThai = LocalizedCase::IsLanguage(code, "th");
    std::string tag = LocalizedCase::IsLanguage(code, "ar") ? "ar-EG" : code;
    icu::Locale locale((tag + "@calendar=gregorian;numbers=latn").c_str());
    bool isKnown = !code.empty() && *locale.getISO3Language();

    Language language;
    if (isThai || !isKnown) {
        std::string numeric = isThai ? "d/M/yyyy" : "yyyy-MM-dd";
        language.patterns = {numeric, numeric, "HH:mm"};
        locale = icu::Locale::getEnglish();
    } else {
        std::string pattern = PatternOf(icu::DateFormat::createDateInstance(icu::DateFormat::kFull, locale));
        pattern = RemoveToken(pattern, 'E', false);
        language.patterns = {pattern, engine::ReplaceAll(pattern, "MMMM", "MMM"),
                             PatternOf(icu::DateFormat::createTimeInstance(icu::DateFormat::kShort, locale))};
    }
    UErrorCode error = U_ZERO_ERROR;
    language.writer = std::make_unique<icu::SimpleDateFormat>(icu::UnicodeString("y"), locale, error);
    language.writer->setTimeZone(*icu::TimeZone::getGMT());
    if (LocalizedCase::IsLanguage(code, "hi")) {
        icu::DateFormatSymbols symbols(*language.writer->getDateFormatSymbols());
        for (auto width : {icu::DateFormatSymbols::WIDE, icu::DateFormatSymbols::ABBREVIATED}) {
            symbols.setMonths(HINDI_MONTHS, 12, icu::DateFormatSymbols::FORMAT, width);
        }
        language.writer->setDateFormatSymbols(symbols);
    }
    return language;
}

Language& LanguageOf(std::string_view code) {
    static std::map<std::string, Language, std::less<>> languages;
    auto found = languages.find(code);
    if (found == languages.end()) found = languages.emplace(code, Create(std::string(code))).first;
    return found->second;
}

}   // namespace

const Patterns& Format(std::string_view languageCode) { return LanguageOf(languageCode).patterns; }

std::string Write(engine::TimePoint date, std::string_view pattern, std::string_view languageCode) {
    icu::SimpleDateFormat& writer = *LanguageOf(languageCode).writer;
    writer.applyPattern(Wide(pattern));
    icu::UnicodeString text;
    return Narrow(writer.format(date.UnixSeconds() * 1000, text));
}

std::string Date(engine::TimePoint date, std::string_view languageCode) {
    return Write(date, Format(languageCode).shortDate, languageCode);
}
std::string Date(engine::TimePoint date) { return Date(date, localization().Code()); }

std::string DateAndTime(engine::TimePoint date, std::string_view languageCode) {
    return Date(date, languageCode) + " " + Write(date, Format(languageCode).shortTime, languageCode);
}
std::string DateAndTime(engine::TimePoint date) { return DateAndTime(date, localization().Code()); }

std::string RemoveToken(std::string_view pattern, char token, bool quotedTextSeparates) {
    // The pattern in pieces: runs of one letter, quoted texts, single signs.
    std::vector<std::string_view> pieces;
    for (size_t i = 0; i < pattern.size();) {
        size_t end = i + 1;
        if (pattern[i] == '\'') {
            end = std::min(pattern.find('\'', end), pattern.size() - 1) + 1;
        } else {
            while (end < pattern.size() && (pattern[end] == pattern[i] || (pattern[end] & 0xC0) == 0x80)) ++end;
        }
        pieces.push_back(pattern.substr(i, end - i));
        i = end;
    }
    auto isPunctuation = [](std::string_view piece) {
        return piece == "،" || piece.find_first_not_of(" ,.-/") == piece.npos;
    };
    auto separates = [&](std::string_view piece) {
        // Chinese and Japanese write the unit after the number without quotes: 2026年.
        bool isText = piece[0] == '\'' || (piece[0] & 0x80);
        return isPunctuation(piece) || (quotedTextSeparates && isText);
    };
    auto found = std::ranges::find_if(pieces, [&](std::string_view piece) { return piece[0] == token; });
    if (found != pieces.end()) {
        auto last = std::find_if_not(found + 1, pieces.end(), separates);
        // At the end of the pattern, the separators before the token are removed, too.
        while (last == pieces.end() && found != pieces.begin() && separates(*(found - 1))) --found;
        pieces.erase(found, last);
    }
    while (!pieces.empty() && isPunctuation(pieces.front())) pieces.erase(pieces.begin());
    // A full stop after a text belongs to that text, as the sign of an abbreviation.
    while (!pieces.empty() && isPunctuation(pieces.back()) &&
           (pieces.size() < 2 || pieces[pieces.size() - 2][0] != '\'')) {
        pieces.pop_back();
    }
    return fmt::format("{}", fmt::join(pieces, ""));
}

}   // namespace game::DateDisplay
