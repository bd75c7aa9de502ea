#pragma once

// The words of a tree that is being tried out. They lie over the game's own, which come back when they are cleared.
namespace game::TreeTerms {

void Set(const std::string& term, std::string_view text);   // the text is shown as it stands, tags and all
void Clear();

}   // namespace game::TreeTerms
