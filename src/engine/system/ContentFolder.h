#pragma once

namespace engine {

// The folder "content" beside the program: the game's content, as files that people edit.
const std::filesystem::path& ContentFolder();

}   // namespace engine
