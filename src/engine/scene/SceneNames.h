#pragma once

namespace engine {

// The names of all registered scenes, for the message about one that doesn't exist.
std::vector<std::string> SceneNames();

}   // namespace engine
