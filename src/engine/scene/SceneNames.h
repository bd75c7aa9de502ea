#pragma once

namespace engine {

// All registered scenes, to be named to whoever asked for one that doesn't exist.
std::vector<std::string> SceneNames();

}   // namespace engine
