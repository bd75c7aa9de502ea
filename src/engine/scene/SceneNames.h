#pragma once

namespace engine {

// All that have a function, for whoever asked for one that hasn't.
std::vector<std::string> SceneNames();

}   // namespace engine
