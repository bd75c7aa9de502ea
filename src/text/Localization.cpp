#include "text/Localization.h"

#include <unicode/decimfmt.h>
#include <unicode/plurrule.h>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/system/Options.h"
#include "engine/text/FontFace.h"
#include "text/IcuText.h"
#include "text/TermFiles.h"

namespace game {

namespace {

NumberSymbols ReadSymbols(const std::string& code) {
    // All languages are shown with the digits 0 to 9.
    icu::Locale locale((code + "@numbers=latn").c_str());
    UErrorCode error = U_ZERO_ERROR;
    std::unique_ptr<icu::NumberFormat> format(icu::NumberFormat::createInstance(locale, error));
    auto* decimal = dynamic_cast<icu::DecimalFormat*>(format.get());
    if (U_FAILURE(error) || !decimal) {
        engine::LogError("[Text] How \"{}\" writes numbers is not known ({}); it does as English", code,
                         u_errorName(error));
        return {};
    }
    const icu::DecimalFormatSymbols& signs = *decimal->getDecimalFormatSymbols();
    // Arabic signs come with marks of direction, which would separate the sign from its number.
    auto sign = [&](icu::DecimalFormatSymbols::ENumberFormatSymbol kind) {
        icu::UnicodeString text = signs.getSymbol(kind);
        for (char16_t mark : {u'\u061c', u'\u200e', u'\u200f'}) text.findAndReplace(mark, u"");
        return Narrow(text);
    };
    NumberSymbols symbols;
    symbols.decimal = sign(icu::DecimalFormatSymbols::kDecimalSeparatorSymbol);
    symbols.group = sign(icu::DecimalFormatSymbols::kGroupingSeparatorSymbol);
    symbols.minus = sign(icu::DecimalFormatSymbols::kMinusSignSymbol);
    symbols.plus = sign(icu::DecimalFormatSymbols::kPlusSignSymbol);
    symbols.percent = sign(icu::DecimalFormatSymbols::kPercentSymbol);
    if (code == "de" || code == "fr") symbols.percent = "\u00a0%";
    symbols.percentFirst = code == "tr";
    symbols.firstGroup = decimal->getGroupingSize();
    symbols.otherGroups =
        decimal->getSecondaryGroupingSize() > 0 ? decimal->getSecondaryGroupingSize() : symbols.firstGroup;
    return symbols;
}

std::function<std::string(double count)> PluralFormsOf(const std::string& code) {
    UErrorCode error = U_ZERO_ERROR;
    std::shared_ptr<icu::PluralRules> rules(icu::PluralRules::forLocale(icu::Locale(code.c_str()), error));
    return [rules](double count) { return rules ? Narrow(rules->select(count)) : ""; };
}

}   // namespace

const std::vector<Localization::Language>& Localization::Languages() {
    static const std::vector<Language> languages{
        {"en", "English", "English"},
        {"ar", "Arabic", "العربية"},
        {"de", "German", "Deutsch"},
        {"es", "Spanish", "Español"},
        {"fr", "French", "Français"},
        {"hi", "Hindi", "हिन्दी"},
        {"id", "Indonesian", "Bahasa Indonesia"},
        {"it", "Italian", "Italiano"},
        {"ja", "Japanese", "日本語"},
        {"ko", "Korean", "한국어"},
        {"pl", "Polish", "Polski"},
        {"pt", "Portuguese", "Português"},
        {"ru", "Russian", "Русский"},
        {"th", "Thai", "ไทย"},
        {"tr", "Turkish", "Türkçe"},
        {"uk", "Ukrainian", "Українська"},
        {"vi", "Vietnamese", "Tiếng Việt"},
        {"zh-CN", "Chinese (Simplified)", "简体中文"},
        {"zh-TW", "Chinese (Traditional)", "繁體中文"},
    };
    return languages;
}

std::vector<Localization::Language> Localization::TranslatedLanguages() {
    std::vector<Language> translated;
    std::ranges::copy_if(Languages(), std::back_inserter(translated), [](const Language& language) {
        auto hasTexts = [&](const auto& book) { return book->language.code == language.code && !book->texts.empty(); };
        return std::ranges::any_of(localization().books, hasTexts) ||
               std::filesystem::exists(FolderOfLanguage(language.code));
    });
    return translated;
}

Localization::Localization() { Reset(); }

void Localization::Reset() {
    books.clear();
    english = current = Open("en");
    hands.clear();
    engine::SetTextLanguage("en");
    ++version;
}

Localization::Book* Localization::Open(std::string_view code) {
    for (auto& book : books) {
        if (book->language.code == code) return book.get();
    }
    auto language = std::ranges::find(Languages(), code, &Language::code);
    if (language == Languages().end()) return nullptr;

    Book& book = *books.emplace_back(std::make_unique<Book>());
    book.language = *language;
    if (code != "en") book.symbols = ReadSymbols(language->code);
    book.pluralForm = PluralFormsOf(language->code);

    ReadTermFiles(
        code, [&](const std::string& term, const std::string& text) { return book.texts.emplace(term, text).second; });
    return &book;
}

bool Localization::SetLanguage(std::string_view code) {
    Book* book = Open(code);
    if (!book) {
        engine::LogError("[Text] The game doesn't speak \"{}\"; it goes on in {}", code, Name());
        return false;
    }
    if (book == current) return true;
    current = book;
    ++version;
    engine::SetTextLanguage(Code());   // letters and line breaks depend on the language
    OnLanguageChanged.Raise();
    return true;
}

void Localization::SetHands(std::string_view ending) {
    if (hands == ending) return;
    hands = ending;
    ++version;
    OnLanguageChanged.Raise();
}

const std::string* Localization::FindIn(const Book& book, std::string_view term) const {
    auto find = [&](std::string_view wanted) {
        auto found = book.texts.find(wanted);
        return found == book.texts.end() ? nullptr : &found->second;
    };
    if (!hands.empty()) {
        if (const std::string* text = find(std::string(term).append(hands))) return text;
    }
    // With a controller one taps, too: it shares the words for a finger where it has none of its own.
    if (hands == "_pad") {
        if (const std::string* text = find(std::string(term).append("_touch"))) return text;
    }
    return find(term);
}

const std::string* Localization::FindTranslated(std::string_view term) const { return FindIn(*current, term); }
const std::string* Localization::FindEnglish(std::string_view term) const { return FindIn(*english, term); }

const std::string* Localization::Find(std::string_view term) const {
    const std::string* text = FindTranslated(term);
    return text ? text : FindEnglish(term);
}

const std::string& Localization::Get(std::string_view term) const {
    static const std::string none;
    const std::string* text = Find(term);
    return text ? *text : none;
}

const std::string& Localization::Get(std::string_view term, double count) const {
    const Book& book = FindTranslated(term) ? *current : *english;
    std::string base(term);
    if (book.texts.contains(base + hands)) base += hands;
    else if (hands == "_pad" && book.texts.contains(base + "_touch")) base += "_touch";
    auto found = book.texts.find(fmt::format("{}_{}", base, book.pluralForm(count)));
    return found == book.texts.end() ? Get(term) : found->second;
}

void Localization::Set(std::string term, std::string text, std::string_view code) {
    Book* book = Open(code);
    if (book && text.empty()) book->texts.erase(term);   // a term without a text is removed
    else if (book) book->texts[std::move(term)] = std::move(text);
    ++version;
}

void Localization::Lengthen() {
    for (auto& [term, text] : english->texts) {
        std::string plain;   // without tags and inserts, which other languages don't make longer
        int depth = 0;
        for (char letter : text) {
            if (letter == '<' || letter == '{') ++depth;
            if (depth == 0) plain += letter == '\n' ? ' ' : letter;
            if (letter == '>' || letter == '}') --depth;
        }
        text += ' ' + std::string(engine::FirstCharacters(plain, engine::CharacterCount(plain) / 2));
    }
    ++version;
}

static const engine::AddOption longTexts("--long-texts", "", "see whether there is room for other languages",
                                         [](const std::string&) {
                                             localization().Lengthen();
                                             return "";
                                         });

Localization& localization() {
    static Localization localization;
    return localization;
}

}   // namespace game
