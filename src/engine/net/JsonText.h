#pragma once

#include "engine/net/Json.h"

namespace engine {

// For files that people read and compare: each member and element on a line of its own.
std::string ToIndentedString(const Json& value);

}   // namespace engine
