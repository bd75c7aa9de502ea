#include "core/Room.h"

namespace game {

// The rooms have their turn in this order, at every hook: each may rely on what those above it have done. A room that
// is named here and doesn't exist is passed over.
std::span<const std::string_view> Rooms::Order() {
    static constexpr std::string_view ORDER[] = {
        // What everything else stands on.
        "saves",
        "save panels",
        "settings",
        "languages",
        "window",
        "sounds",
        "services",
        "memory",
        "departures",
        "accounts",
        "old saves",
        // The other simulations put their own items right before any rank is read.
        "events",
        "dinosaurs",
        "beyond",
        "side simulations",
        "hub",
        "black hole",
        // What follows from the loaded items, and what changes them.
        "missions",
        "unlocks",
        "chamber",
        "research",
        "level",
        "prestige",
        "gifts",
        "stores",
        "cards",
        // What judges the items once they are complete.
        "achievements",
        "daily rewards",
        "boosts",
        "offers",
        "nanobots",
        // What there is to see.
        "gardens",
        "sky",
        "story",
        "hunts",
        "boards",
        "news",
        "tutorials",
        "gamepad",
        // What looks at the whole game, or plays it.
        "telemetry",
        "debug",
        "authoring",
        "automated play",
    };
    return ORDER;
}

}   // namespace game
