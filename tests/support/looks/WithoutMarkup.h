#pragma once

namespace game {

// A rich text without its colours and bold tags. Icons stay.
inline std::string WithoutMarkup(std::string text) {
    for (size_t begin = 0; (begin = text.find('<', begin)) != text.npos;) {
        if (text.compare(begin, 7, "<sprite") == 0) ++begin;
        else text.erase(begin, text.find('>', begin) - begin + 1);
    }
    return text;
}

}   // namespace game
