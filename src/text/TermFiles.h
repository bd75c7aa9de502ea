#pragma once

namespace game {

std::filesystem::path FolderOfLanguage(std::string_view code);

// Hands over every term in the files of a language with its text; `take` answers whether the term was new. A faulty
// line is reported and left out.
void ReadTermFiles(std::string_view code,
                   const std::function<bool(const std::string& term, const std::string& text)>& take);

}   // namespace game
