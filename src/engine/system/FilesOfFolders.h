#pragma once

#include <filesystem>
#include <set>

namespace engine {

// The file of this name in each folder within `parent` that has one, in alphabetical order.
inline std::set<std::filesystem::path> FilesOfFolders(const std::filesystem::path& parent,
                                                      const std::filesystem::path& name) {
    std::set<std::filesystem::path> files;
    std::error_code none;
    for (const auto& folder : std::filesystem::directory_iterator(parent, none)) {
        if (is_regular_file(folder.path() / name, none)) files.insert(folder.path() / name);
    }
    return files;
}

}   // namespace engine
