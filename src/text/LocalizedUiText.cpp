#include "text/LocalizedUiText.h"

#include "text/LocalizedCase.h"

namespace game::LocalizedUiText {

namespace {

// In English, a text that is only part of a sentence begins with a small letter.
bool BeginsASentence(std::string_view term) {
    const std::string* english = localization().FindEnglish(term);
    return english && !english->empty() && !std::islower((unsigned char)english->front());
}

// The place of the first letter after tags and pictures.
size_t FirstLetter(std::string_view text) {
    size_t first = 0;
    while (first < text.size() && (text[first] == '<' || text[first] == ' ')) {
        size_t close = text[first] == '<' ? text.find('>', first) : first;
        if (close == text.npos) return first;
        first = close + 1;
    }
    return first;
}

std::string WithCapital(std::string text) {
    size_t first = FirstLetter(text);
    bool isFactor = first + 1 < text.size() && text[first] == 'x' && std::isdigit((unsigned char)text[first + 1]);
    return isFactor ? text : text.substr(0, first) + LocalizedCase::CapitalizeFirstLocalized(text.substr(first));
}

// Puts the target of a mission and the action on two lines. Some languages name the target first, and some write no
// spaces: those may break anywhere.
std::string OnTwoLines(std::string text) {
    size_t target = text.find("{0}");
    size_t space = target != text.npos && target > 0 && text[target - 1] == ' ' ? target - 1 : text.find(' ', target);
    if (space != text.npos) text[space] = '\n';
    return text;
}

}   // namespace

std::string GetOrWords(const std::string& words) {
    const std::string* text = localization().Find(words);
    return text ? *text : words;
}

std::string Format(std::string_view term, std::span<const FormatArgument> arguments) {
    const std::string* text = &Get(term);
    for (const FormatArgument& argument : arguments) {
        std::optional<double> count = argument.Count();
        if (!count) continue;
        text = &localization().Get(term, *count);
        break;
    }
    std::string filled = FormatText(*text, arguments);
    bool beginsWithAValue = FirstLetter(*text) == text->find('{');
    return beginsWithAValue && localization().Code() != "en" && BeginsASentence(term) ? WithCapital(std::move(filled))
                                                                                      : filled;
}

std::string Mission(std::string_view action, std::string_view target, bool forceNewline, bool highlight) {
    // On a line of its own, the target begins with a capital, like the names of items.
    std::string shown = forceNewline ? LocalizedCase::CapitalizeFirstLocalized(target) : std::string(target);
    if (highlight) shown = fmt::format("<b><color=#ffffff>{}</color></b>", shown);
    std::string term = fmt::format("mission_{}_target", action);
    return forceNewline ? WithCapital(FormatText(OnTwoLines(Get(term)), shown)) : Format(term, shown);
}

}   // namespace game::LocalizedUiText
