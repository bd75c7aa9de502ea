#pragma once

#include "engine/base/Log.h"

namespace engine {

// Lines below this level no longer reach the terminal.
void ShowOnConsoleFrom(LogLevel level);

}   // namespace engine
