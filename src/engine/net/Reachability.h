#pragma once

#include "engine/base/Lasting.h"

namespace engine {

// Whether asking this address is worth a try: it is on this machine, or the machine is in some network. Sends nothing.
bool IsWithinReach(const std::string& url);

inline Lasting<std::optional<bool>> reachStandIn;   // the answer for all addresses, in a test

}   // namespace engine
