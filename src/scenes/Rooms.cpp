#include "core/Room.h"

namespace game {

// The rooms have their turn in this order, at every hook: each may rely on what those above it have done. A room that
// is named here and doesn't exist is passed over.
std::span<const std::string_view> Rooms::Order() {
    static constexpr std::string_view ORDER[] = {
        // Rooms that all others rely on.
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
        "doors",
        "way home",
        "black hole",
        // Rooms that follow from the loaded items, or change them.
        "missions",
        "chapters",
        "ranks",
        "race",
        "unlocks",
        "chamber",
        "research",
        "level",
        "level reports",
        "prestige",
        "stores",
        "cards",
        // Rooms that judge the items once they are complete.
        "achievements",
        "rewards",
        "boosts",
        "shooting stars",
        "offers",
        "nanobots",
        // Rooms that only show something.
        "gardens",
        "sky",
        "story",
        "breach",
        "refusals",
        "hunts",
        "boards",
        "news",
        "tutorials",
        "gamepad",
        // Rooms that look at the whole game, or play it.
        "telemetry",
        "debug",
        "authoring",
        "automated play",
    };
    return ORDER;
}

}   // namespace game
