#pragma once

#include "engine/system/ContentFolder.h"

namespace game {

// Saves as the versions of the game wrote them. They are never written anew.
inline std::vector<std::filesystem::path> KeptSaves() {
    std::vector<std::filesystem::path> files;
    std::filesystem::path tests = std::filesystem::canonical(engine::ContentFolder()).parent_path() / "tests";
    for (const auto& entry : std::filesystem::directory_iterator(tests / "save/kept")) files.push_back(entry.path());
    std::ranges::sort(files);
    return files;
}

// The name of a kept save, with only the characters that a test's name may have.
inline std::string LettersOf(const std::filesystem::path& file) {
    std::string name = file.stem();
    std::erase_if(name, [](char letter) { return !std::isalnum(letter); });
    return name;
}

}   // namespace game
