#pragma once

#include "events/rules/EventSchedule.h"

namespace game {

// This event runs from now on, whatever the calendar says. Call it once the program has started.
inline void ForceEvent(const std::string& key) {
    LteServer::openedfromDebug = true;
    LteServer::ForceEvent(key);
    LteServer::ForceReloadEventParams();
}

}   // namespace game
