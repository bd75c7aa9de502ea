/*
 * Lays a tree's words over the game's. Set puts the old text and its language on a stack before it
 * writes; Clear unwinds that stack.
 */
#include "authoring/rules/playing/TreeTerms.h"

#include "text/Localization.h"
#include "text/TextEdits.h"

namespace game::TreeTerms {

namespace {

struct Covered {
    std::string term, text, language;
};
engine::Lasting<std::vector<Covered>> covered;

}   // namespace

void Set(const std::string& term, std::string_view text) {
    Localization& words = localization();
    std::string language = words.FindTranslated(term) ? words.Code() : "en";
    covered->push_back({term, words.Get(term), language});
    words.Set(term, text.empty() ? "" : Utility::Verbatim(text), language);
}

void Clear() {
    // Newest first: a term set from A to B to C returns to B, then to A.
    for (; !covered->empty(); covered->pop_back()) {
        const auto& [term, text, language] = covered->back();
        localization().Set(term, text, language);
    }
}

}   // namespace game::TreeTerms
