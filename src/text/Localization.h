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
        std::string ownName;   // "繁體中文": the language's name in the language itself
    };
    static const std::vector<Language>& Languages();
    // The languages whose words are in the content. In all others, numbers and dates are right and the words English.
    static std::vector<Language> TranslatedLanguages();

    const std::string& Code() const { return current->language.code; }
    const std::string& Name() const { return current->language.name; }
    bool RunsFromTheRight() const { return Code() == "ar"; }
    // False if the game doesn't have this language; the old one stays then.
    bool SetLanguage(std::string_view code);

    // A number that grows whenever texts may have changed. Whoever keeps a built text compares it before each use.
    int Version() const { return version; }
    // Raised when texts on the screen have to be built anew: after a switch of the language, the hands or the notation
    // of numbers.
    engine::Event<> OnLanguageChanged;

    // Sets the "hands": mouse, touch or gamepad. Texts that say "click" have other wordings under terms with an ending
    // such as "_touch". From now on the wording with this ending is used wherever there is one; "" for the mouse.
    void SetHands(std::string_view ending);

    // The text of a term, in English while a translation is missing; null if nobody has written it.
    const std::string* Find(std::string_view term) const;
    // The text in the current language only, and the text in English.
    const std::string* FindTranslated(std::string_view term) const;
    const std::string* FindEnglish(std::string_view term) const;
    // The text of a term; "" for a term without a text.
    const std::string& Get(std::string_view term) const;
    // The form that goes with a number, by the rules of the language in which the text is written. These forms stand in
    // lines below the text: "one", "two", "few", "many", "zero". Without a form for this number, the answer is the text
    // itself.
    const std::string& Get(std::string_view term, double count) const;

    // Gives a term a text while the game runs, in place of the one from the content.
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
