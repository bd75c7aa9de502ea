#pragma once

namespace engine {

class Json;

// For people to read: a line for each member and element.
std::string Indented(const Json& json);

}   // namespace engine
