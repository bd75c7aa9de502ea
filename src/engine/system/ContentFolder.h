#pragma once

namespace engine {

// The folder "content" beside the program: what there is in the game, as files that people edit.
const std::filesystem::path& ContentFolder();

}   // namespace engine
