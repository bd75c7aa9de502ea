#pragma once

#include "engine/base/Owner.h"
#include "engine/net/Http.h"

namespace game {

// Sends the game's web requests, which go on when a scene ends.
class ServerMono {
public:
    // `then` is called once, in a later frame, unless the owner has gone. An address of HomeRoutes goes to the home
    // service and opens no socket.
    static void Send(engine::HttpRequest request, engine::Owner owner,
                     std::function<void(const engine::HttpResponse&)> then);

    // Outside production: goes to the stage that was last chosen in the debug menu.
    static constexpr const char* SETTINGS_PREF_KEY = "debug-menu_server-settings";
    static void ApplySavedDebugMenuSettings();
};

}   // namespace game
