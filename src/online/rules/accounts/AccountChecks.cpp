/*
 * Judges typed account data and answers with the first fault as a text for the player, or with
 * none. The single checks turn a condition into a Fault through Unless, and the form checks line
 * them up in FirstOf, where the order of the list decides which fault is read. The whole list is
 * built before FirstOf looks at it, so each check runs even after an earlier one has failed, and
 * none may rely on another having passed.
 */
#include "online/rules/accounts/AccountChecks.h"

#include <unicode/uchar.h>

#include "engine/base/Text.h"
#include "text/LocalizedUiText.h"

namespace game::AccountChecks {

using namespace engine;

namespace {

// ICU knows the letters and digits of other scripts too, so "ü" passes as well as "u".
bool IsLetterOrDigit(char32_t character) { return u_isalnum(UChar32(character)); }

// Whether a word begins with a letter or digit, and holds nothing but letters, digits and `signs`.
bool IsWord(std::u32string_view word, std::u32string_view signs) {
    auto isAllowed = [&](char32_t character) {
        return IsLetterOrDigit(character) || signs.find(character) != signs.npos;
    };
    return !word.empty() && IsLetterOrDigit(word.front()) && std::ranges::all_of(word, isAllowed);
}

bool IsLocalPart(std::u32string_view part) {
    // The size rules out a lone quote and an empty pair, and a closing quote behind a backslash
    // doesn't close the part.
    if (part.starts_with('"')) return part.size() > 2 && part.ends_with('"') && !part.ends_with(U"\\\"");
    // IsWord comes first because it refuses an empty part, for which back() would be undefined.
    // "a.b" passes; ".a", "a." and "a..b" don't.
    return IsWord(part, U"._-!#$%&'*+/=?^`{}|~") && IsLetterOrDigit(part.back()) && part.find(U"..") == part.npos;
}

bool IsDomain(std::string_view domain) {
    if (domain.starts_with('[') && domain.ends_with(']')) {
        std::vector<std::string> groups = Split(domain.substr(1, domain.size() - 2), '.');
        return groups.size() == 4 && std::ranges::all_of(groups, [](const std::string& group) {
                   return !group.empty() && group.size() <= 3 && group.find_first_not_of("0123456789") == group.npos;
               });
    }
    std::vector<std::string> labels = Split(domain, '.');
    // At least one dot is needed, so "localhost" alone is refused.
    if (labels.size() < 2) return false;
    std::u32string last = Decode(labels.back());
    return std::ranges::all_of(labels, [](const std::string& label) { return IsWord(Decode(label), U"-"); }) &&
           last.size() >= 2 && last.size() <= 24 && IsLetterOrDigit(last.back());
}

Fault Unless(bool isFine, const char* term) { return isFine ? Fault() : LocalizedUiText::Get(term); }
Fault LongEnough(Text password) { return Unless(CharacterCount(password) >= SHORTEST_PASSWORD, "w_warn_2"); }
Fault Alike(Text password, Text password2) { return Unless(password == password2, "w_warn_3"); }

}   // namespace

bool IsValidEmail(std::string_view email) {
    // The last @ divides the address, since a quoted local part may hold one itself, as in
    // "a@b"@example.com.
    size_t at = email.rfind('@');
    return at != email.npos && IsLocalPart(Decode(email.substr(0, at))) && IsDomain(email.substr(at + 1));
}

Fault FirstOf(std::initializer_list<Fault> faults) {
    auto found = std::ranges::find_if(faults, &Fault::has_value);
    return found == faults.end() ? Fault() : *found;
}

Fault Filled(std::initializer_list<std::string_view> fields) {
    return Unless(std::ranges::none_of(fields, &std::string_view::empty), "w_warn_1");
}

Fault Email(Text email) {
    // LocalizedUiText::Format would give the address a capital where it begins the sentence.
    return IsValidEmail(email) ? Fault() : FormatText(LocalizedUiText::Get("w_warn_4"), email);
}

Fault Password(Text password) { return FirstOf({Filled({password}), LongEnough(password)}); }

Fault FirstPassword(Text password, Text password2) {
    // Once both are alike, the length of one stands for the other.
    return FirstOf({Alike(password, password2), LongEnough(password)});
}

Fault NewPassword(Text password, Text password2) {
    // A repetition of three characters is thus reported as too short, not as different.
    return FirstOf({LongEnough(password), LongEnough(password2), Alike(password, password2)});
}

Fault SignIn(Text email, Text password) {
    return FirstOf({Filled({email, password}), Email(email), LongEnough(password)});
}

Fault SignUp(Text email, Text password, Text password2) {
    return FirstOf({Filled({email, password, password2}), Email(email), FirstPassword(password, password2)});
}

Fault ConfirmForgotPassword(Text email, Text password, Text password2, Text code) {
    return FirstOf({Filled({code}), SignUp(email, password, password2)});
}

Fault ChangePassword(Text email, Text newPassword, Text newPassword2) {
    return FirstOf({Filled({email, newPassword, newPassword2}), Email(email), NewPassword(newPassword, newPassword2)});
}

}   // namespace game::AccountChecks
