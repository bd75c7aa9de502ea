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

    // Outside production, requests go to the stage that this preference names. The debug menu sets it.
    static constexpr const char* SETTINGS_PREF_KEY = "debug-menu_server-settings";
    static void ApplySavedDebugMenuSettings();
};

}   // namespace game
