#pragma once

#include "engine/base/Event.h"
#include "engine/base/Text.h"
#include "text/NumberFormat.h"

namespace game {

// The game's texts in the languages it speaks. Code names a text by its term; content/text holds the words, one folder
// a language, in files that one can read:
//
//     w_ok "OK"
//     item_dna "DNA"
//         desc "Four letters are enough to write everything that lives."     the term item_dna_desc
class Localization {
public:
    struct Language {
        std::string code;      // "zh-TW": compared exactly
        std::string name;      // "Chinese (Traditional)": the player's choice is stored by it
        std::string ownName;   // "繁體中文": what those who speak it call it
    };
    static const std::vector<Language>& Languages();
    // The languages whose words are in the content. In all others, numbers and dates are right and the words English.
    static std::vector<Language> TranslatedLanguages();

    const std::string& Code() const { return current->language.code; }
    const std::string& Name() const { return current->language.name; }
    // False if the game doesn't speak this language; the one before stays.
    bool SetLanguage(std::string_view code);

    // Grows whenever texts may have changed: whoever keeps a built text compares it before each use.
    int Version() const { return version; }
    // Raised when texts that stand already read differently: after a switch of the language or of the hands.
    engine::Event<> OnLanguageChanged;

    // Texts that name what the player plays with have a second wording under a term with this ending, such as "_touch".
    // From now on that wording is used wherever there is one; "" for the mouse.
    void SetHands(std::string_view ending);

    // The text of a term, in English while a translation is missing; null if nobody has written it.
    const std::string* Find(std::string_view term) const;
    // The same without the help of English, and in English alone.
    const std::string* FindTranslated(std::string_view term) const;
    const std::string* FindEnglish(std::string_view term) const;
    // "" for a term without a text.
    const std::string& Get(std::string_view term) const;
    // The form that goes with a number, by the rules of the language in which the text is written. Such forms stand
    // below the text: "one", "two", "few", "many", "zero". The text itself where it has no form of its own.
    const std::string& Get(std::string_view term, double count) const;

    // Gives a term its text while the game runs, over what the content says.
    void Set(std::string term, std::string text, std::string_view code = "en");

    // Makes every English text half again as long, to see whether the screens have room for other languages.
    void Lengthen();

    // How the current language writes numbers.
    const NumberSymbols& Symbols() const { return current->symbols; }

    // Back to English and the texts of the content, for tests.
    void Reset();

    Localization();

private:
    // One language with all its texts, read when it is first needed.
    struct Book {
        Language language;
        NumberSymbols symbols;
        std::function<std::string(double count)> pluralForm;   // "one", "few" ...
        std::unordered_map<std::string, std::string, engine::TextHash, std::equal_to<>> texts;
    };
    Book* Open(std::string_view code);   // null for a language that the game doesn't speak
    const std::string* FindIn(const Book& book, std::string_view term) const;

    std::vector<std::unique_ptr<Book>> books;
    Book* english = nullptr;
    Book* current = nullptr;
    std::string hands;
    int version = 0;
};

Localization& localization();

}   // namespace game
